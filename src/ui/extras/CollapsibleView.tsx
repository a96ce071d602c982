/*
 * Animates its height between 0 and the measured height of its content, and unmounts the content
 * when closed.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, Easing, View, type ViewProps } from 'react-native';
import { isMotionReduced, useClosedAfterDelay } from '../theme/motion';

const DURATION = 220;

interface Props extends ViewProps {
  collapsed?: boolean;
}

/** Closes over its content, which is gone once it is closed. */
export const CollapsibleView = memo(function CollapsibleView({
  collapsed = false,
  style,
  children,
  ...rest
}: Props) {
  const isClosed = useClosedAfterDelay(!collapsed, DURATION);
  // Stays 0 until the content is laid out. It is kept while closed, so reopening has a height to
  // aim at.
  const [height, setHeight] = useState(0);
  // Starts at its goal, so the first render does not play an opening or closing.
  const [way] = useState(() => new Animated.Value(collapsed ? 0 : 1));
  useEffect(() => {
    const move = Animated.timing(way, {
      toValue: collapsed ? 0 : 1,
      duration: isMotionReduced() ? 0 : DURATION,
      easing: Easing.out(Easing.cubic),
      // Heights are laid out, which the native driver cannot do.
      useNativeDriver: false,
    });
    move.start();
    return () => move.stop();
  }, [collapsed, way]);

  // With content 200 high, 0.5 gives 100; content that grows while open moves the frame at once.
  const shown = way.interpolate({ inputRange: [0, 1], outputRange: [0, height] });
  return (
    <Animated.View {...rest} style={[{ height: shown, overflow: 'hidden' }, style]}>
      {!isClosed && (
        <View onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}>{children}</View>
      )}
    </Animated.View>
  );
});
CollapsibleView.displayName = 'CollapsibleView';
