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
import { getPressKeys, getTabStop } from './keys';
import { FILLS, getStatusTextColor, type Status } from './statusColors';
import { Text } from './Text';
import { TouchMargin } from './TouchMargin';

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

interface MarkColors {
  /** Of the mark's outline. */
  edge: string;
  /** Inside, while it is off. */
  ground?: string;
  /** Inside, while it is on. */
  fill: string;
  /** Of the sign on the fill. */
  sign: string;
}

interface Props extends ChoiceProps {
  role: 'checkbox' | 'radio' | 'switch';
  drawMark: (colors: MarkColors) => ReactElement;
}

/** Around a mark of 22 points. */
const TOUCH_MARGIN = 11;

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
  const getColors = ({ pressed, hovered }: { pressed: boolean; hovered?: boolean }): MarkColors => ({
    edge: disabled
      ? theme.colorBasicTransparent600
      : checked
        ? getStatusTextColor(theme, status)
        : theme.textHintColor,
    ground: pressed || hovered ? theme[`colorBasicTransparent${pressed ? 400 : 200}`] : undefined,
    fill: disabled
      ? theme.colorBasicTransparent600
      : (theme[FILLS[status][pressed ? 2 : hovered ? 1 : 0]] ?? theme.colorPrimary500),
    sign: status === 'basic' || status === 'control' ? theme.colorBasic1000 : theme.colorBasic100,
  });
  // The mark of a larger control around it.
  if (rest['aria-hidden']) {
    return (
      <View aria-hidden style={style}>
        {drawMark(getColors({ pressed: false }))}
      </View>
    );
  }
  return (
    <Pressable
      hitSlop={TOUCH_MARGIN}
      {...getPressKeys(role)}
      {...getTabStop(rest)}
      {...rest}
      role={role}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange?.(!checked)}
      style={[layout.choice, style]}
    >
      {state => (
        <>
          <View>
            <TouchMargin size={TOUCH_MARGIN} />
            {drawMark(getColors(state))}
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
  label: { flexShrink: 1 },
});
