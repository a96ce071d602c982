import { useState } from 'react';
import { type GestureResponderEvent, PanResponder } from 'react-native';
import { useLatest } from '../../ui/form/fieldHooks';

export interface Drag {
  dx: number;
  dy: number;
  /** How much further apart two fingers are than when they came down; 1 with one finger. */
  growth: number;
}

interface Handlers {
  /** Also when a finger comes or goes: what follows is counted from there. */
  onStart: () => void;
  onDrag: (drag: Drag) => void;
  onEnd?: () => void;
}

const getSpread = ({ nativeEvent }: GestureResponderEvent) => {
  const [one, other] = nativeEvent.touches;
  return one && other ? Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY) : 0;
};

/** One finger or the mouse drags, two fingers pinch as well. */
export const useDrag = (handlers: Handlers) => {
  const latest = useLatest(handlers);
  const [responder] = useState(() => {
    let start = { dx: 0, dy: 0, spread: 0 };
    const restart = (dx: number, dy: number, spread: number) => {
      start = { dx, dy, spread };
      latest.current.onStart();
    };
    const end = () => latest.current.onEnd?.();
    return PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onMoveShouldSetPanResponder: () => true,
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: event => restart(0, 0, getSpread(event)),
      onPanResponderMove: (event, { dx, dy }) => {
        const spread = getSpread(event);
        if (spread > 0 !== start.spread > 0) restart(dx, dy, spread);
        const growth = start.spread > 0 ? spread / start.spread : 1;
        latest.current.onDrag({ dx: dx - start.dx, dy: dy - start.dy, growth });
      },
      onPanResponderRelease: end,
      onPanResponderTerminate: end,
    });
  });
  return responder.panHandlers;
};
