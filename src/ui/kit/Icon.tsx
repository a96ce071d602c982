import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { type IconElementProps, useIconProvider } from '../theme/iconPacks';
import { useTheme } from '../theme/ThemeProvider';

export interface KitIconProps extends IconElementProps {
  name: string;
  /** A family of `ICONS`; the kit's own icons when absent. */
  pack?: string;
  color?: string;
}

export const Icon = memo(function Icon({
  name,
  pack,
  size = 24,
  width = size,
  height = size,
  fill,
  color,
  style,
  ...rest
}: KitIconProps) {
  const theme = useTheme();
  const provider = useIconProvider(name, pack || undefined);
  return (
    provider?.toReactElement({
      ...rest,
      width,
      height,
      fill: fill || color || theme.textHintColor,
      style: StyleSheet.flatten(style),
    }) ?? null
  );
});
Icon.displayName = 'Icon';
