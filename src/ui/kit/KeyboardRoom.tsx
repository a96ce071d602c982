import { type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { isAndroid } from '../../core/env';
import { useKeyboardHeight } from './useKeyboardHeight';

interface Props {
  children: ReactNode;
}

function Room({ children }: Props) {
  const insets = useContext(SafeAreaInsetsContext);
  const height = useKeyboardHeight();
  // One that floats covers no edge.
  const isCovered = height > 0;
  return (
    <View style={[styles.room, isCovered && { paddingBottom: height + (insets?.bottom ?? 0) }]}>
      <SafeAreaInsetsContext.Provider value={isCovered && insets ? { ...insets, bottom: 0 } : insets}>
        {children}
      </SafeAreaInsetsContext.Provider>
    </View>
  );
}

/**
 * An Android app reaches from edge to edge of the screen, and the keyboard lies over it: here all of it ends above the
 * keyboard. Browsers see to that themselves, and on iOS each screen does.
 */
export const KeyboardRoom = isAndroid ? Room : ({ children }: Props) => children;

const styles = StyleSheet.create({ room: { flex: 1 } });
