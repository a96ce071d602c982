import type { ReactElement, ReactNode, Ref } from 'react';
import {
  type View as PlatformView,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { pressOnSpace } from './keys';
import { FILLS, getStatusTextColor, type Status } from './statusColors';
import { Text } from './Text';

export interface ChoiceProps extends Omit<PressableProps, 'children' | 'style' | 'onPress' | 'role'> {
  checked?: boolean;
  /** Receives the new state. */
  onChange?: (checked: boolean) => void;
  status?: Status;
  disabled?: boolean;
  /** The label beside the mark; without one, give an `accessibilityLabel`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<PlatformView>;
}

export interface MarkColors {
  /** Of the mark's outline. */
  edge: string;
  /** Inside, while checked. */
  fill: string;
  /** Of the sign on the fill. */
  sign: string;
}

interface Props extends ChoiceProps {
  role: 'checkbox' | 'radio' | 'switch';
  drawMark: (colors: MarkColors) => ReactElement;
}

/** What can be on or off: a mark with its label, pressable as one. */
export function Choice({
  role,
  checked = false,
  onChange,
  status = 'primary',
  disabled,
  children,
  style,
  drawMark,
  ...rest
}: Props) {
  const theme = useTheme();
  const colors: MarkColors = {
    edge: disabled
      ? theme.colorBasicTransparent600
      : checked
        ? getStatusTextColor(theme, status)
        : theme.textHintColor,
    fill: disabled ? theme.colorBasicTransparent600 : (theme[FILLS[status][0]] ?? theme.colorPrimary500),
    sign: status === 'basic' || status === 'control' ? theme.colorBasic1000 : theme.colorBasic100,
  };
  return (
    <Pressable
      hitSlop={11}
      {...pressOnSpace}
      {...rest}
      role={role}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange?.(!checked)}
      style={[layout.choice, style]}
    >
      {({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => (
        <>
          <View>
            <View
              style={[
                layout.halo,
                (pressed || hovered) && {
                  backgroundColor: theme[`colorBasicTransparent${pressed ? 300 : 200}`],
                },
              ]}
            />
            {drawMark(colors)}
          </View>
          {typeof children === 'string' || typeof children === 'number' ? (
            <Text style={layout.label} color={disabled && theme.textDisabledColor}>
              {children}
            </Text>
          ) : (
            children
          )}
        </>
      )}
    </Pressable>
  );
}

const layout = StyleSheet.create({
  choice: { flexDirection: 'row', alignItems: 'center', gap: 12, borderRadius: 6 },
  // Also widens the touch target of the small mark to 44 points.
  halo: { position: 'absolute', top: -11, right: -11, bottom: -11, left: -11, borderRadius: 22 },
  label: { flexShrink: 1 },
});
