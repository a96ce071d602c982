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
  const [events] = useState(() => {
    let view: Node | undefined;
    // A row that its list moves away from under the mouse is never told that the mouse has left.
    const watch = ({ target }: Event) => {
      if (view?.contains(target as Node)) return;
      document.removeEventListener('pointerover', watch, true);
      setHovered(false);
    };
    return {
      // A finger comes without hovering first: what slid in under it would take its press.
      onPointerOver: ({ currentTarget, target, nativeEvent }: PointerMove) => {
        const isOver = nativeEvent.pointerType !== 'touch' && currentTarget.contains(target);
        setHovered(isOver);
        if (!isOver) return;
        view = currentTarget;
        document.addEventListener('pointerover', watch, true);
      },
      onPointerOut: ({ currentTarget, nativeEvent }: PointerMove) => {
        if (!currentTarget.contains(nativeEvent.relatedTarget)) setHovered(false);
      },
    };
  });
  return [isHovered, isWeb ? events : NONE];
};

const NONE = {};
