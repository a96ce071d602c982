/*
 * Draws a still dot and, over it, a second one that grows and fades in an endless loop. A single
 * animated value, running from 0 to 1, drives both scale and opacity.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, View } from 'react-native';
import { isMobile } from '../../core/env';
import { isMotionReduced } from '../theme/motion';
import { useTheme } from '../theme/ThemeProvider';

const PULSE_MS = 2500;

/** A dot that sends out waves. */
export const AlertIndicator = memo(function AlertIndicator({
  color,
  size = 5,
}: {
  color?: string;
  size?: number;
}) {
  const theme = useTheme();
  // Made once and kept in state, so that a new render does not start the wave over.
  const [wave] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // The value then stays at 0, where the wave has scale 0, and just the still dot is seen.
    if (isMotionReduced()) return undefined;
    // At 0.5 a dot of size 5 is drawn 7.5 wide at half opacity.
    const pulse = Animated.timing(wave, { toValue: 1, duration: PULSE_MS, useNativeDriver: isMobile });
    const loop = Animated.loop(pulse);
    loop.start();
    return () => loop.stop();
  }, [wave]);

  const dot = { width: size, height: size, backgroundColor: color ?? theme.colorDanger500 };
  return (
    <View>
      <View style={[dot, { position: 'absolute', borderRadius: size * 2 }]} />
      <Animated.View
        style={[
          dot,
          {
            borderRadius: size * 3,
            opacity: wave.interpolate({ inputRange: [0, 1], outputRange: [1, 0] }),
            transform: [{ scale: wave.interpolate({ inputRange: [0, 1], outputRange: [0, 3] }) }],
          },
        ]}
      />
    </View>
  );
});
AlertIndicator.displayName = 'AlertIndicator';
