import { memo, type Ref, useContext } from 'react';
import { type View as PlatformView, View, type ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useHeaderHeight } from './useHeaderHeight';

/** Keeps clear of notch, corners and system bars; below a header that has done so, not of the upper ones again. */
export const SafeAreaView = memo(function SafeAreaView({
  style,
  ...rest
}: ViewProps & { ref?: Ref<PlatformView> }) {
  const insets = useContext(SafeAreaInsetsContext);
  const isBelowHeader = useHeaderHeight() > 0;
  const padding = insets && {
    paddingTop: isBelowHeader ? 0 : insets.top,
    paddingRight: insets.right,
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
  };
  return <View {...rest} style={[padding, style]} />;
});
SafeAreaView.displayName = 'SafeAreaView';
