import { createContext, useEffect, useMemo, useRef, useState } from 'react';
import type { View } from 'react-native';
import { layers } from '../../platform/layers';

type Nodes = Map<string, View>;

/** Where the screens of a stack leave the handles of their cards, by the keys of their routes. */
export const ScreenNodes = createContext<Nodes | undefined>(undefined);

/**
 * The screen in front has the focus, and those below it take none; when it closes, the focus goes back to where it came
 * from. `beside` are the screens that stay in use beside the one in front.
 */
export const useFrontScreen = (keys: readonly string[], beside: readonly string[]) => {
  const [nodes] = useState<Nodes>(() => new Map());
  // An address can open several at once.
  const last = useRef<readonly string[]>(keys.slice(0, 1));
  const returns = useRef(new Map<string, () => void>());
  const front = keys.at(-1) ?? '';
  // While drawing: a field of the new screen may take the focus before any effect runs.
  // oxlint-disable-next-line react/exhaustive-deps -- anew for each screen that comes to the front
  const goBack = useMemo(layers.keepFocus, [front]);

  useEffect(() => {
    const node = nodes.get(front);
    if (!node) return undefined;
    // A card that slides out still has its node.
    const below = [...nodes].filter(([key]) => key !== front && !beside.includes(key));
    const others = [...nodes]
      .filter(([key]) => key !== front && beside.includes(key))
      .map(([, other]) => other);
    layers.show(others);
    const isOpened = !last.current.includes(front);
    const closed = last.current.find(key => !keys.includes(key));
    last.current = keys;
    // Once the window has become too small, or has been enlarged, for what stood beside it.
    const isSpread = !isOpened && !closed && keys.length > 1 && !beside.length && !layers.hasFocus(node);
    if (isOpened || isSpread) {
      returns.current.set(front, isOpened ? goBack : layers.keepFocus());
      layers.enterScreen(node);
    }
    const open = layers.shut(
      below.map(([, other]) => other),
      node,
    );
    if (closed && !isOpened) {
      returns.current.get(closed)?.();
      // What had it may be gone.
      if (!others.some(layers.hasFocus)) layers.enterScreen(node);
    }
    for (const key of returns.current.keys()) if (!keys.includes(key)) returns.current.delete(key);
    return open;
    // oxlint-disable-next-line react/exhaustive-deps -- the lists are new at each drawing, what they hold is not
  }, [keys.join(), beside.join()]);
  return nodes;
};
