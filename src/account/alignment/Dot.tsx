/*
 * Draws a small round dot and, if asked, a halo in the same colour around it. The halo pulses
 * without end, or stands still when motion is to be reduced.
 */
import { StyleSheet } from 'react-native';
import { getShadow } from '../../core/layout';
import { AnimatedView, View } from '../../ui/kit';
import { isMotionReduced } from '../../ui/theme/motion';

/**
 * The keys are shares of the 1800 ms run, so 0.3 is reached after 540 ms. Start and end are both
 * fully transparent, which hides the jump back to scale 0.
 */
const PULSE = {
  0: { opacity: 0, scale: 0 },
  0.3: { opacity: 0.4, scale: 1.5 },
  0.6: { opacity: 0.2, scale: 2 },
  1: { opacity: 0, scale: 2.2 },
};

interface Props {
  color?: string;
  animated?: boolean;
  delay?: number;
}

export function Dot({ color, animated, delay }: Props) {
  const ground = { backgroundColor: color };
  return (
    <View center overflowVisible>
      <View style={[layout.dot, getShadow(), ground]} />
      {animated &&
        (isMotionReduced() ? (
          <View style={[layout.dot, layout.halo, ground, layout.still]} />
        ) : (
          <AnimatedView
            animation={PULSE}
            duration={1800}
            delay={delay}
            iterationCount={Infinity}
            iterationDelay={2000}
            style={[layout.dot, layout.halo, ground]}
          />
        ))}
    </View>
  );
}

/**
 * The halo is out of the flow and adds nothing to the dot's size; standing still it measures 12 ×
 * 1.8 = 21.6.
 */
const layout = StyleSheet.create({
  dot: { width: 12, height: 12, borderRadius: 6 },
  halo: { position: 'absolute' },
  /** With less motion. */
  still: { opacity: 0.25, transform: [{ scale: 1.8 }] },
});
