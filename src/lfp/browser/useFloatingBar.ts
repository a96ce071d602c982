import { useEffect, useState } from 'react';
import { Animated } from 'react-native';

/** Points that the list moves until the bar is gone, and that a long way back delays it. */
const WAY = 100;
const DELAY = 200;
const OUT_OF_SIGHT = -155;

/** Scrolling down takes the bar away, scrolling up brings it back in step. */
export const useFloatingBar = (hasList: boolean) => {
  const [{ offset, ...bar }] = useState(() => {
    const offset = new Animated.Value(0);
    return {
      offset,
      onScroll: Animated.event([{ nativeEvent: { contentOffset: { y: offset } } }], {
        useNativeDriver: true,
      }),
      // oxlint-disable-next-line typescript/no-unsafe-class-instance-assignment -- the library's type names its module's class
      translateY: Animated.diffClamp(offset, -DELAY, WAY).interpolate({
        inputRange: [0, WAY],
        outputRange: [0, OUT_OF_SIGHT],
        extrapolate: 'clamp',
      }),
    };
  });
  useEffect(() => {
    // The next list begins at its top, and no scrolling tells of it.
    if (!hasList) offset.setValue(0);
  }, [offset, hasList]);
  return bar;
};
