import { memo, useContext, useState } from 'react';
import {
  type KeyboardAvoidingViewProps,
  KeyboardAvoidingView as PlatformKeyboardAvoidingView,
  useWindowDimensions,
} from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { isWeb } from '../../core/env';
import { getFlexStyle, View } from './View';

/** Works out by itself how much of the window stands above it; browsers make room for the keyboard themselves. */
export const KeyboardAvoidingView = memo(function KeyboardAvoidingView({
  flex,
  style,
  keyboardVerticalOffset = 0,
  ...rest
}: KeyboardAvoidingViewProps & { flex?: boolean | number }) {
  const window = useWindowDimensions();
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const [height, setHeight] = useState(window.height);
  return (
    <View flex onLayout={isWeb ? undefined : ({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      <PlatformKeyboardAvoidingView
        {...rest}
        keyboardVerticalOffset={window.height + keyboardVerticalOffset - height - bottomInset}
        style={[getFlexStyle(flex), style]}
      />
    </View>
  );
});
KeyboardAvoidingView.displayName = 'KeyboardAvoidingView';
