import { type ReactNode, useCallback, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { layers } from '../../platform/layers';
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
      if (node) nodes?.set(routeKey, layers.getCard(node, isDialog) as View);
      else nodes?.delete(routeKey);
    },
    [nodes, routeKey, isDialog],
  );
  return (
    <View ref={register} style={[styles.screen, !useIsOpened() && styles.opening]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  opening: { pointerEvents: 'none' },
});
