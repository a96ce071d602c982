import { useState } from 'react';
import { isWeb } from '../../core/env';

interface PointerMove {
  currentTarget: Node;
  target: Node;
  nativeEvent: { pointerType: string; relatedTarget: Node | null };
}

/**
 * Whether a mouse is over something, and what its view needs to tell. A menu that hangs from it lies elsewhere in the page;
 * the events of that reach it all the same, and would keep it marked for good.
 */
export const useHover = (): [isHovered: boolean, events: object] => {
  const [isHovered, setHovered] = useState(false);
  const [events] = useState(() => ({
    // A finger comes without hovering first: what slid in under it would take its press.
    onPointerOver: ({ currentTarget, target, nativeEvent }: PointerMove) =>
      setHovered(nativeEvent.pointerType !== 'touch' && currentTarget.contains(target)),
    onPointerOut: ({ currentTarget, nativeEvent }: PointerMove) => {
      if (!currentTarget.contains(nativeEvent.relatedTarget)) setHovered(false);
    },
  }));
  return [isHovered, isWeb ? events : NONE];
};

const NONE = {};
