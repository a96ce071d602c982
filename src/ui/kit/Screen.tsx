import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { MODAL_WIDTH } from '../../core/layout';
import { styles } from '../theme/styles';
import { useIsLargeScreen } from './largeScreen';
import { type Placeholder, PlaceholderView } from './PlaceholderView';
import { SafeAreaView } from './SafeAreaView';
import { type KitScrollViewProps, ScrollView } from './ScrollView';
import { type KitViewProps, View } from './View';

export interface ScreenProps extends KitViewProps {
  /** 20 when true. */
  padded?: boolean | number;
  safeAreaStyle?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  scroll?: boolean;
  scrollProps?: KitScrollViewProps;
  scrollStyle?: StyleProp<ViewStyle>;
  /** A panel beside the content, in large windows only. */
  placeholderEnabled?: boolean;
  placeholderProps?: Placeholder;
  placeholderStyle?: StyleProp<ViewStyle>;
  placeholderWithBorder?: boolean;
}

const DEFAULT_PADDING = 20;

export const Screen = memo(function Screen({
  level = '1',
  style,
  padded,
  safeAreaStyle,
  containerStyle,
  scroll,
  scrollProps,
  scrollStyle,
  placeholderEnabled,
  placeholderProps,
  placeholderStyle,
  placeholderWithBorder,
  children,
  ...rest
}: ScreenProps) {
  const hasPanel = !!(placeholderEnabled || placeholderProps);
  const isLarge = useIsLargeScreen();
  const padding = padded === true ? DEFAULT_PADDING : padded;
  return (
    <View {...rest} level={level} style={[styles.flex, !!padding && { padding }, style]}>
      <SafeAreaView style={[styles.flex, safeAreaStyle]}>
        <View flex row={hasPanel}>
          <View flex style={containerStyle}>
            {scroll ? (
              <ScrollView keyboardAware {...scrollProps} style={[styles.flex, scrollStyle]}>
                {children}
              </ScrollView>
            ) : (
              children
            )}
          </View>
          {hasPanel && isLarge && (
            <View style={{ width: MODAL_WIDTH }}>
              <PlaceholderView
                level={level}
                customProps={placeholderProps}
                style={placeholderStyle}
                withBorder={placeholderWithBorder}
              />
            </View>
          )}
        </View>
      </SafeAreaView>
    </View>
  );
});
Screen.displayName = 'Screen';
