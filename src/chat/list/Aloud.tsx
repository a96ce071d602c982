import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { checkIsDedaVuv, getUserName, useUser } from '../../data/app';
import { View } from '../../ui/kit';

/** What is read to those who listen to the page as soon as it comes, and shown to nobody. */
export const Aloud = ({ children }: { children: ReactNode }) => (
  <View aria-live="polite" pointerEvents="none" style={layout.unseen}>
    {children}
  </View>
);

/** Nothing while it is on its way: a name that comes later would be read after the words, or have them read again. */
export const useSpokenName = (userId: string | undefined) => {
  const [user] = useUser(userId);
  return user || checkIsDedaVuv(userId) ? getUserName(userId, user) : undefined;
};

const layout = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden' },
});
