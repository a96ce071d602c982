import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { useLasting } from '../useLasting';
import { checkIsByKeys } from './keys';
import { Text } from './Text';
import { View } from './View';

/** Who only passes over the sign, or presses it, needs no name, which covers its neighbours. */
const REST = 400;

interface Props {
  /** Shown over the sign while it is pointed at, or has been reached by keys. */
  name: string;
  /** The edge of the sign that the name begins at; it grows to the other side. */
  from?: 'left' | 'right';
  /** In place of a pointer, as for a finger that rests on the sign. */
  isNamed?: boolean;
  children: ReactNode;
}

/** A sign without words, whose name shows to who asks for it. The sign itself tells it to who listens. */
export function NamedSign({ name, from = 'left', isNamed, children }: Props) {
  const theme = useTheme();
  const [isHovered, setHovered] = useState(false);
  const [hasFocus, setFocus] = useState(false);
  const isAsked = useLasting(isHovered || hasFocus, REST);
  return (
    <View
      onPointerEnter={({ nativeEvent }) => setHovered(nativeEvent.pointerType === 'mouse')}
      onPointerLeave={() => setHovered(false)}
      onPointerDown={() => setHovered(false)}
      onFocus={event => setFocus(checkIsByKeys(event))}
      onBlur={() => setFocus(false)}
      style={layout.sign}
    >
      {children}
      {(isAsked || isNamed) && (
        <View aria-hidden pointerEvents="none" style={[layout.room, layout[from]]}>
          <View style={[layout.name, { backgroundColor: theme.backgroundAlternativeColor1 }]}>
            <Text category="c1" color={theme.textAlternateColor} numberOfLines={1}>
              {name}
            </Text>
          </View>
        </View>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  sign: { flexShrink: 1 },
  // Else a long name would be cut to the width of its sign.
  room: { position: 'absolute', bottom: '100%', width: 200, marginBottom: 4, zIndex: 1 },
  left: { left: 0, alignItems: 'flex-start' },
  right: { right: 0, alignItems: 'flex-end' },
  name: { paddingHorizontal: 8, paddingVertical: 4, borderRadius: 6 },
});
