import { createContext, useEffect, useMemo, useRef, useState } from 'react';
import type { View } from 'react-native';
import { layers } from '../../platform/layers';

type Nodes = Map<string, View>;

/** Where the screens of a stack leave their handles, by the keys of their routes. */
export const ScreenNodes = createContext<Nodes | undefined>(undefined);

/**
 * The screen in front has the focus, and those below it take none; when it closes, the focus goes back to where it came
 * from. `isBeside` tells of a screen that stays in use beside the one in front.
 */
export const useFrontScreen = (keys: readonly string[], isBeside: (key: string) => boolean) => {
  const [nodes] = useState<Nodes>(() => new Map());
  const last = useRef(keys);
  const returns = useRef(new Map<string, () => void>());
  const front = keys.at(-1) ?? '';
  // While drawing: a field of the new screen may take the focus before any effect runs.
  const goBack = useMemo(layers.keepFocus, [front]);

  useEffect(() => {
    const node = nodes.get(front);
    if (!node) return;
    const isOpened = !last.current.includes(front);
    const closed = last.current.findLast(key => !keys.includes(key));
    last.current = keys;
    if (isOpened) {
      returns.current.set(front, goBack);
      layers.enter(node);
    }
    for (const [key, other] of nodes) layers.setShut(other, key !== front && !isBeside(key), node);
    if (closed && !isOpened) returns.current.get(closed)?.();
    for (const key of returns.current.keys()) if (!keys.includes(key)) returns.current.delete(key);
  });
  return nodes;
};
