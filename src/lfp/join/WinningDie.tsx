import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';
import die from '../../../common/assets/images/compact-white-logo.png';
import { isMobile } from '../../core/env';
import { Image, useTheme, View } from '../../ui/kit';
import { isMotionReduced } from '../../ui/theme/motion';

const ROLL_MS = 250;

/** Rolls in from the corner once and comes to rest behind the text. */
export function WinningDie() {
  const theme = useTheme();
  const [way] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const roll = Animated.timing(way, {
      toValue: 1,
      duration: ROLL_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: isMobile,
    });
    roll.start();
    return () => roll.stop();
  }, [way]);
  const run = (from: number | string, to: number | string) =>
    way.interpolate({ inputRange: [0, 1], outputRange: [from, to] as number[] });
  const rest = { rotate: '14deg' };
  return (
    <View aria-hidden style={layout.under}>
      <Animated.View
        style={[
          layout.die,
          {
            opacity: run(0, 0.22),
            transform: isMotionReduced()
              ? [rest]
              : [
                  { translateX: run(60, 0) },
                  { translateY: run(30, 0) },
                  { rotate: run('104deg', rest.rotate) },
                ],
          },
        ]}
      >
        <Image source={die} tintColor={theme.colorSuccess500} style={layout.picture} />
      </Animated.View>
    </View>
  );
}

const layout = StyleSheet.create({
  under: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    overflow: 'hidden',
    borderRadius: 11,
    pointerEvents: 'none',
  },
  die: { position: 'absolute', right: -12, bottom: -20 },
  picture: { width: 70, height: 80 },
});
