import { memo, useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { isMobile } from '../../core/env';
import { isMotionReduced } from '../theme/motion';
import { styleName } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';
import type { TextStatus } from './Text';

interface OnlineDotProps {
  status?: TextStatus;
  /** Each change is a pulse. */
  onlineCount?: unknown;
  loop?: boolean;
  animationProps?: { duration?: number; delay?: number };
}

const inputRange = [0, 0.3, 0.6, 1];

export const OnlineDot = memo(function OnlineDot({
  status = 'success',
  onlineCount,
  loop,
  animationProps,
}: OnlineDotProps) {
  const theme = useTheme();
  const [way] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (isMotionReduced()) return undefined;
    way.setValue(0);
    const pulse = Animated.timing(way, {
      toValue: 1,
      duration: 1800,
      useNativeDriver: isMobile,
      ...animationProps,
    });
    const run = loop ? Animated.loop(pulse) : pulse;
    run.start();
    return () => run.stop();
    // oxlint-disable-next-line react/exhaustive-deps -- an object that is new at each drawing must not begin the pulse again
  }, [way, onlineCount, loop]);

  const color = { backgroundColor: theme[`color${styleName('', status)}500`] };
  const opacity = way.interpolate({ inputRange, outputRange: [0, 0.4, 0.2, 0] });
  const scale = way.interpolate({ inputRange, outputRange: [0, 1.5, 2, 2.2] });
  return (
    <View style={layout.place}>
      <View style={[layout.dot, color]} />
      <Animated.View style={[layout.dot, layout.halo, color, { opacity, transform: [{ scale }] }]} />
    </View>
  );
});
OnlineDot.displayName = 'OnlineDot';

const layout = StyleSheet.create({
  place: { width: 8, height: 8, marginRight: 5 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  halo: { position: 'absolute' },
});
