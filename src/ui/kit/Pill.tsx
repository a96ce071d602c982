import { memo, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { checkIsDark } from '../../core/layout/checkIsDark';
import { styleName } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';
import { Text, type TextCategory, type TextStatus } from './Text';
import { type KitTouchableProps, TouchableOpacity } from './Touchable';

const SIZES: Record<
  'tiny' | 'small' | 'medium',
  { horizontal: number; vertical: number; radius: number; category: TextCategory }
> = {
  tiny: { horizontal: 2, vertical: 1, radius: 4, category: 's2' },
  small: { horizontal: 4, vertical: 2, radius: 5, category: 'c2' },
  medium: { horizontal: 5, vertical: 3, radius: 5, category: 's1' },
};

export interface PillProps extends KitTouchableProps {
  status?: TextStatus;
  size?: keyof typeof SIZES;
  iconLeft?: ReactNode;
  iconRight?: ReactNode;
}

/** A state such as read-only or banned, in its colour; with `onPress` it is a button. */
export const Pill = memo(function Pill({
  children,
  status = 'basic',
  size = 'tiny',
  iconLeft,
  iconRight,
  style,
  ...rest
}: PillProps) {
  const theme = useTheme();
  const family = styleName('', status);
  const { horizontal, vertical, radius, category } = SIZES[size];
  const isInfo = status === 'info';
  // On their own tint the theme's status texts are too pale; the ground of "info" is light in both themes.
  const ink = isInfo || !checkIsDark(theme) ? 900 : 100;
  return (
    <TouchableOpacity
      {...rest}
      style={[
        layout.pill,
        { paddingHorizontal: horizontal, paddingVertical: vertical, borderRadius: radius },
        {
          backgroundColor: isInfo ? theme.colorInfo100 : theme[`color${family}Transparent400`],
          borderColor: status === 'basic' ? theme.colorBasicDisabled : theme[`border${family}Color1`],
        },
        style,
      ]}
    >
      {iconLeft}
      {typeof children === 'string' ? (
        <Text category={category} color={theme[`color${family}${ink}`]}>
          {children}
        </Text>
      ) : (
        children
      )}
      {iconRight}
    </TouchableOpacity>
  );
});
Pill.displayName = 'Pill';

const layout = StyleSheet.create({
  pill: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
