import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTheme, View } from '../../ui/kit';

interface Props {
  /** What a screen reader calls the card. */
  name: string;
  width: number;
  onPress: () => void;
  children: ReactNode;
  /** At the card's foot, with presses of its own: a button cannot stand in a button. */
  action?: ReactNode;
}

/** A panel that is pressed as a whole. */
export function Card({ name, width, onPress, children, action }: Props) {
  const theme = useTheme();
  return (
    <View level="2" style={[layout.card, { width }]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={name}
        onPress={onPress}
        style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
          layout.touch,
          (pressed || hovered) && {
            backgroundColor: pressed ? theme.colorBasicTransparent200 : theme.colorBasicTransparent100,
          },
        ]}
      />
      <View flex pointerEvents="none">
        {children}
      </View>
      {action}
    </View>
  );
}

const layout = StyleSheet.create({
  card: { marginHorizontal: 5, marginVertical: 10, padding: 10, borderRadius: 10 },
  touch: { position: 'absolute', inset: 0, borderRadius: 10 },
});
