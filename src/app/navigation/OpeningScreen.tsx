import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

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

export function OpeningScreen({ children }: { children: ReactNode }) {
  return <View style={[styles.screen, !useIsOpened() && styles.opening]}>{children}</View>;
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  opening: { pointerEvents: 'none' },
});
