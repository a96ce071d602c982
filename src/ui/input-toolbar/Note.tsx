/*
 * Sets its children in one small text, centred and no wider than CHAT_WIDTH, while the View around
 * it gets no width limit here.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CHAT_WIDTH } from '../../core/layout';
import { Text, View } from '../kit';

/** A line over the text that is being written. */
export const Note = ({ children }: { children: ReactNode }) => (
  <View level="4">
    <Text category="c1" style={layout.note}>
      {children}
    </Text>
  </View>
);

const layout = StyleSheet.create({
  note: {
    width: '100%',
    maxWidth: CHAT_WIDTH,
    alignSelf: 'center',
    paddingHorizontal: 15,
    paddingVertical: 8,
  },
});
