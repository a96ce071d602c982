import type { ReactNode } from 'react';
import { Animated, StyleSheet, type ViewProps } from 'react-native';
import { isMotionReduced, useFlagAnimation } from '../theme/motion';
import { getShadow } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';

/** Slides in at the row's right end. */
export function HoverMenu({ shown, children }: { shown: boolean; children: ReactNode }) {
  // It may have been made only for the row that is hovered now.
  const way = useFlagAnimation(shown, 200, false);
  const start = isMotionReduced() ? 0 : 20;
  return (
    <Animated.View
      pointerEvents={shown ? 'auto' : 'none'}
      style={[
        layout.hoverMenu,
        {
          opacity: way,
          transform: [{ translateX: way.interpolate({ inputRange: [0, 1], outputRange: [start, 0] }) }],
        },
      ]}
    >
      {children}
    </Animated.View>
  );
}

const LIFT_MS = 400;

/** A long press lifts the row above its neighbours until the finger leaves. */
export function LiftFrame({ isLifted, style, ...rest }: ViewProps & { isLifted?: boolean }) {
  const theme = useTheme();
  const way = useFlagAnimation(!!isLifted, LIFT_MS);
  // It dips before it rises, and comes straight back.
  const outputRange = isLifted ? [1, 0.95, 1, 1.05] : [1, 1.015, 1.04, 1.05];
  const scale = way.interpolate({ inputRange: [0, 0.3, 0.8, 1], outputRange });
  return (
    <Animated.View
      {...rest}
      style={[
        isLifted && [getShadow(), layout.lifted, { backgroundColor: theme.backgroundBasicColor3 }],
        !isMotionReduced() && { transform: [{ scale }] },
        style,
      ]}
    />
  );
}

const layout = StyleSheet.create({
  lifted: { zIndex: 10 },
  hoverMenu: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    zIndex: 1,
    borderRadius: 5,
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    overflow: 'hidden',
  },
});
