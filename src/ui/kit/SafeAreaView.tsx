import { memo, type Ref, useContext } from 'react';
import { type View as PlatformView, View, type ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/**
 * Keeps clear of notch, corners and system bars. Whatever stands above or below the screen, as a header does, provides
 * its content with `SafeAreaInsetsContext` less what it covers itself.
 */
export const SafeAreaView = memo(function SafeAreaView({
  style,
  ...rest
}: ViewProps & { ref?: Ref<PlatformView> }) {
  const insets = useContext(SafeAreaInsetsContext);
  const padding = insets && {
    paddingTop: insets.top,
    paddingRight: insets.right,
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
  };
  return <View {...rest} style={[padding, style]} />;
});
SafeAreaView.displayName = 'SafeAreaView';
