import { type ReactNode, useCallback, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScreenNodes } from './frontScreen';

/** Milliseconds that a card slides in. */
const OPENING = 300;

/** False while a card slides in: the second of two quick presses is meant for what opened it, not for what lies on it. */
export const useIsOpened = () => {
  const [isOpened, setIsOpened] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsOpened(true), OPENING);
    return () => clearTimeout(timer);
  }, []);
  return isOpened;
};

interface Props {
  routeKey: string;
  /** It opens over what it was called from. */
  isDialog: boolean;
  children: ReactNode;
}

export function OpeningScreen({ routeKey, isDialog, children }: Props) {
  const nodes = useContext(ScreenNodes);
  const register = useCallback(
    // Browsers' views call no function that a ref returns.
    (node: View | null) => {
      if (node) nodes?.set(routeKey, node);
      else nodes?.delete(routeKey);
    },
    [nodes, routeKey],
  );
  return (
    <View
      ref={register}
      role={isDialog ? 'dialog' : undefined}
      style={[styles.screen, !useIsOpened() && styles.opening]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  // It takes the focus when it opens, and is no control that would have to show it.
  screen: { flex: 1, outlineWidth: 0 },
  opening: { pointerEvents: 'none' },
});
