/*
 * Draws the pressable control that the date and time pickers share. It holds no state: the owner
 * passes the text and the open flag, and is told through `onOpen` when the field is pressed. The
 * open flag also drives the frame and what assistive technology hears.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { getFieldFrame } from '../../kit/fieldFrame';
import { Icon } from '../../kit/Icon';
import { openOnKeys } from '../../kit/keys';
import { Text, type TextStatus } from '../../kit/Text';
import { useTheme } from '../../theme/ThemeProvider';

export interface PickerFieldProps {
  placeholder?: string;
  size?: 'small' | 'medium' | 'large';
  status?: TextStatus;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessoryLeft?: () => ReactNode;
  accessoryRight?: () => ReactNode;
  /** "dashed" leaves the frame out. */
  borderStyle?: string;
  controlStyle?: StyleProp<ViewStyle>;
}

interface Props extends PickerFieldProps {
  text?: string;
  isOpen: boolean;
  onOpen: () => void;
}

/**
 * Least heights, so larger content can still stretch the field.
 */
const HEIGHTS = { small: 36, medium: 44, large: 50 };
/**
 * Typed as a plain `object` so that the spread into `Pressable` adds no props for the compiler to
 * check.
 */
const OPENS_DIALOG: object = { role: 'combobox', 'aria-haspopup': 'dialog' };

/**
 * The field calls its accessories as plain functions, not as elements, so a hook in here would
 * become one of the field's own.
 */
export const CalendarIcon = () => <Icon name="calendar" size={20} />;
export const TimeIcon = () => <Icon name="clock-outline" size={20} />;

/** Shows what was picked, and opens what it is picked from. */
export function PickerField({
  text,
  placeholder,
  isOpen,
  onOpen,
  size = 'medium',
  status = 'basic',
  disabled,
  accessoryLeft,
  accessoryRight,
  borderStyle,
  controlStyle,
  ...rest
}: Props) {
  const theme = useTheme();
  const isBare = borderStyle === 'dashed';
  // The dialog role is spread after the caller's props and cannot be replaced by them. In the
  // style list `controlStyle` comes last and wins over frame, padding and height.
  return (
    <Pressable
      {...openOnKeys}
      {...rest}
      {...OPENS_DIALOG}
      aria-expanded={isOpen}
      disabled={disabled}
      onPress={onOpen}
      style={({ hovered }: { pressed: boolean; hovered?: boolean }) => [
        !isBare && getFieldFrame(theme, { status, isActive: isOpen, isHovered: hovered, disabled }),
        layout.field,
        isBare && layout.bare,
        { minHeight: HEIGHTS[size] },
        controlStyle,
      ]}
    >
      {accessoryLeft?.()}
      <Text
        numberOfLines={1}
        color={disabled ? theme.textDisabledColor : text ? theme.textBasicColor : theme.textHintColor}
        style={layout.text}
      >
        {text || placeholder}
      </Text>
      {accessoryRight?.()}
    </Pressable>
  );
}

/**
 * Digits of equal width keep the text from shifting as the value changes; `flex: 1` pushes the
 * right accessory to the edge.
 */
const layout = StyleSheet.create({
  field: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 13 },
  bare: { paddingHorizontal: 0 },
  text: { flex: 1, fontVariant: ['tabular-nums'] },
});
