import { memo, type Ref } from 'react';
import { ScrollView as PlatformScrollView, type ScrollViewProps } from 'react-native';
import { styles } from '../theme/styles';
import { getFlexStyle } from './View';

export interface KeyboardAwareProps {
  /** Keeps the focused input above the on-screen keyboard. */
  keyboardAware?: boolean;
}

/** On Android and in browsers the content ends above the keyboard (`KeyboardRoom`); iOS lays it over the content. */
export const getKeyboardProps = (keyboardAware?: boolean) =>
  keyboardAware
    ? ({ automaticallyAdjustKeyboardInsets: true, keyboardShouldPersistTaps: 'handled' } as const)
    : undefined;

export interface KitScrollViewProps extends ScrollViewProps, KeyboardAwareProps {
  flex?: boolean | number;
  ref?: Ref<PlatformScrollView>;
}

export const ScrollView = memo(function ScrollView({
  flex,
  keyboardAware,
  style,
  ...rest
}: KitScrollViewProps) {
  return (
    <PlatformScrollView
      {...getKeyboardProps(keyboardAware)}
      {...rest}
      style={[styles.scroll, getFlexStyle(flex), style]}
    />
  );
});
ScrollView.displayName = 'ScrollView';
