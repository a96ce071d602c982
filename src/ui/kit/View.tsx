import { memo, type Ref } from 'react';
import { View as PlatformView, type ViewProps, type ViewStyle } from 'react-native';
import { getStyle, styles, useMarginStyle, usePaddingStyle } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';

export type Level = '1' | '2' | '3' | '4';

export interface SpacingProps {
  m?: number;
  mh?: number;
  mv?: number;
  mt?: number;
  mb?: number;
  mr?: number;
  ml?: number;
  p?: number;
  ph?: number;
  pv?: number;
  pt?: number;
  pb?: number;
  pr?: number;
  pl?: number;
}

export interface KitViewProps extends ViewProps, SpacingProps {
  level?: Level;
  flex?: boolean | number;
  row?: boolean;
  justify?: ViewStyle['justifyContent'];
  align?: ViewStyle['alignItems'];
  center?: boolean;
  overflowVisible?: boolean;
  ref?: Ref<PlatformView>;
}

export const getFlexStyle = (flex?: boolean | number) => (flex === true ? styles.flex : !!flex && { flex });

export const View = memo(function View({
  level,
  flex,
  row,
  justify,
  align,
  center,
  overflowVisible,
  m,
  mh,
  mv,
  mt,
  mb,
  mr,
  ml,
  p,
  ph,
  pv,
  pt,
  pb,
  pr,
  pl,
  style,
  ...rest
}: KitViewProps) {
  const theme = useTheme();
  const margin = useMarginStyle(m, mh, mv, mt, mb, mr, ml);
  const padding = usePaddingStyle(p, ph, pv, pt, pb, pr, pl);
  const justified = justify || (center && 'center');
  const aligned = align || (center && 'center');
  return (
    <PlatformView
      {...rest}
      style={[
        styles.scroll,
        margin,
        padding,
        level ? { backgroundColor: theme[`backgroundBasicColor${level}`] } : styles.noBackgroundColor,
        getFlexStyle(flex),
        justified && getStyle('justify', justified),
        aligned && getStyle('align', aligned),
        row && styles.flexDirectionRow,
        overflowVisible && styles.overflowVisible,
        style,
      ]}
    />
  );
});
View.displayName = 'View';
