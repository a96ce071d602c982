/*
 * Draws an arrow that points right at 0deg and rotates it between two angles as `collapsed`
 * changes. The flag becomes an animated value from 0 to 1, which is mapped to the angles.
 */
import { memo } from 'react';
import { Animated } from 'react-native';
import { Icon } from '../kit/Icon';
import { isMotionReduced, useFlagAnimation } from '../theme/motion';
import { useTheme } from '../theme/ThemeProvider';

export const ChevronPositions = { UP: '-90deg', DOWN: '90deg', LEFT: '180deg', RIGHT: '0deg' } as const;
type Position = (typeof ChevronPositions)[keyof typeof ChevronPositions];

interface Props {
  collapsed?: boolean;
  size?: number;
  color?: string;
  dark?: boolean;
  startPosition?: Position;
  /**
   * The prop is spelled this way for callers too; a rename has to reach them all.
   */
  endPositon?: Position;
}

/** Turns when what it stands beside opens or closes. */
export const AnimatedChevron = memo(function AnimatedChevron({
  collapsed = false,
  size = 16,
  color,
  dark,
  startPosition = ChevronPositions.RIGHT,
  endPositon = ChevronPositions.DOWN,
}: Props) {
  const theme = useTheme();
  // Reduced motion sets the duration to 0, so the arrow turns without a visible sweep.
  const way = useFlagAnimation(!collapsed, isMotionReduced() ? 0 : 300, false);
  // With the defaults, 0 gives 0deg, 0.5 gives 45deg and 1 gives 90deg.
  const rotate = way.interpolate({ inputRange: [0, 1], outputRange: [startPosition, endPositon] });
  return (
    <Animated.View style={{ width: size, height: size, transform: [{ perspective: 1000 }, { rotate }] }}>
      <Icon
        name="arrow-ios-forward-outline"
        size={size}
        fill={color ?? (dark ? theme.colorBasic500 : theme.colorBasic100)}
      />
    </Animated.View>
  );
});
AnimatedChevron.displayName = 'AnimatedChevron';
