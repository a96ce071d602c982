/*
 * Lets a view be dragged and tells its caller when the drag was a real swipe. The responder is
 * made once and reads the options through latest.current, so later callbacks and directions count
 * too. Each movement is reduced to its stronger axis.
 */
import { useState } from 'react';
import { Animated, PanResponder } from 'react-native';
import { isMobile } from '../../core/env';
import { useLatest } from '../form/fieldHooks';

export type SwipeDirection = 'up' | 'down' | 'left' | 'right';

interface Options {
  directions: readonly SwipeDirection[];
  onSwipe?: (direction: SwipeDirection) => void;
  /** What lies inside, a list above all, may take the movement first. */
  yields?: boolean;
}

interface Movement {
  dx: number;
  dy: number;
  vx: number;
  vy: number;
}

const START = 8;
const ENOUGH = 50;
const FAST = 0.3;

/**
 * A tie counts as vertical: 10 across and 10 down is "down".
 */
const getDirection = ({ dx, dy }: Movement): SwipeDirection =>
  Math.abs(dx) > Math.abs(dy) ? (dx > 0 ? 'right' : 'left') : dy > 0 ? 'down' : 'up';

const isSideways = (direction: SwipeDirection) => direction === 'left' || direction === 'right';

/** Moves with the finger in the directions given, and springs back when the swipe was only half meant. */
export const useSwipeAway = (options: Options) => {
  const latest = useLatest(options);
  const [offset] = useState(() => new Animated.ValueXY());
  const [responder] = useState(() => {
    const isSwipe = (movement: Movement) =>
      Math.hypot(movement.dx, movement.dy) > START &&
      latest.current.directions.includes(getDirection(movement));
    const settle = () =>
      Animated.spring(offset, { toValue: { x: 0, y: 0 }, bounciness: 0, useNativeDriver: isMobile }).start();
    return PanResponder.create({
      onMoveShouldSetPanResponder: (_, movement) => isSwipe(movement),
      // Capture asks before the children are asked; with yields only the question above is left,
      // which they can answer first.
      onMoveShouldSetPanResponderCapture: (_, movement) => !latest.current.yields && isSwipe(movement),
      onPanResponderMove: (_, movement) => {
        const direction = getDirection(movement);
        if (!latest.current.directions.includes(direction)) return;
        offset.setValue(isSideways(direction) ? { x: movement.dx, y: 0 } : { x: 0, y: movement.dy });
      },
      onPanResponderRelease: (_, movement) => {
        const direction = getDirection(movement);
        const [way, speed] = isSideways(direction) ? [movement.dx, movement.vx] : [movement.dy, movement.vy];
        // Beyond 50 any speed will do. A shorter way must be fast and still going outwards: 20 at
        // speed 0.5 counts, 20 at -0.5 springs back.
        const isMeant = Math.abs(way) > ENOUGH || (Math.abs(speed) > FAST && speed > 0 === way > 0);
        // After a meant swipe the view stays where the finger left it, so the caller has to take
        // it away.
        if (isMeant && latest.current.directions.includes(direction)) latest.current.onSwipe?.(direction);
        else settle();
      },
      onPanResponderTerminate: settle,
    });
  });
  return { panHandlers: responder.panHandlers, style: { transform: offset.getTranslateTransform() } };
};
