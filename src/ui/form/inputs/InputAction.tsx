import { useRef } from 'react';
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
  /** What the field does at Enter. */
  onEnter?: () => void;
}

/**
 * Who presses the tab key in a form goes on typing, and means the next field. So Enter does here what it does in the field,
 * and a blank amid other letters is a letter.
 */
const useFieldKeys = (onEnter: (() => void) | undefined): object => {
  const isTyping = useRef(false);
  return {
    onFocus: () => {
      isTyping.current = false;
    },
    onKeyDownCapture: (event: KeyboardEvent) => {
      const isLetter = event.key.length === 1;
      if (isLetter && event.key !== ' ') isTyping.current = true;
      const isEnter = event.key === 'Enter' && !!onEnter;
      if (!isEnter && !(isLetter && isTyping.current)) return;
      event.preventDefault();
      event.stopPropagation();
      if (isEnter) onEnter();
    },
  };
};

/** A small button inside a text input. */
export function InputAction({ icon, size = 20, label, onPress, isOn, onEnter }: Props) {
  const theme = useTheme();
  const keys = useFieldKeys(onEnter);
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...(isOn !== undefined && ({ 'aria-pressed': isOn } as object))}
      {...keys}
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
