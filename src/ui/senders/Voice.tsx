import { type ReactNode, useContext, useEffect, useRef } from 'react';
import { type View as PlatformView, StyleSheet } from 'react-native';
import { keepFocus } from '../keepFocus';
import { Text, TouchableOpacity, useTheme, View } from '../kit';
import { rowEntry } from '../kit/walkRows';
import { ChosenVoice } from './selection';

interface Props {
  name: string;
  /** Its sender code; nothing for the user's own. */
  code?: string;
  /** The voices of a game master and the user have a label above them already. */
  hidesName?: boolean;
  onPress: () => void;
  /** Its avatar. */
  children: ReactNode;
}

/** One of the voices to choose from. */
export function Voice({ name, code, hidesName, onPress, children }: Props) {
  const theme = useTheme();
  const chosen = useContext(ChosenVoice);
  const isChosen = !!chosen && chosen.code === code;
  const ref = useRef<PlatformView>(null);
  const reveal = chosen?.reveal;
  useEffect(() => {
    if (isChosen && ref.current) reveal?.(ref.current);
  }, [isChosen, reveal]);
  return (
    <TouchableOpacity
      ref={ref}
      accessibilityLabel={name}
      aria-pressed={isChosen}
      {...keepFocus}
      {...rowEntry}
      onPress={onPress}
      style={!hidesName && layout.named}
    >
      <View style={[layout.ring, { borderColor: isChosen ? theme.textPrimaryColor : 'transparent' }]}>
        {children}
      </View>
      {!hidesName && (
        <Text category="c2" numberOfLines={1} status={isChosen ? 'primary' : 'basic'}>
          {name}
        </Text>
      )}
    </TouchableOpacity>
  );
}

const layout = StyleSheet.create({
  named: { width: 68, paddingHorizontal: 3, alignItems: 'center', gap: 2 },
  ring: { padding: 1, borderWidth: 2, borderRadius: 30 },
});
