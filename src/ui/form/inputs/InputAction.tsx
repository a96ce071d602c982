import { Pressable, StyleSheet } from 'react-native';
import { Icon } from '../../kit/Icon';
import { useTheme } from '../../theme/ThemeProvider';

interface Props {
  icon: string;
  size?: number;
  label: string;
  onPress: () => void;
  /** Of what can be on or off. */
  isOn?: boolean;
}

/** A small button inside a text input. */
export function InputAction({ icon, size = 20, label, onPress, isOn }: Props) {
  const theme = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...(isOn !== undefined && ({ 'aria-pressed': isOn } as object))}
      onPress={onPress}
      style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
        layout.action,
        (pressed || hovered) && { backgroundColor: theme[`colorBasicTransparent${pressed ? 300 : 200}`] },
      ]}
    >
      <Icon name={icon} size={size} />
    </Pressable>
  );
}

const layout = StyleSheet.create({
  action: { width: 42, height: 42, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
});
