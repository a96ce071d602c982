/*
 * Draws the two kinds of text that the steps of joining are made of: a centred sentence, and the
 * GM's reply in a tinted box that folds after 5 lines.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ShowMoreText, Text, useTheme, View } from '../../ui/kit';

export const StepText = ({ children }: { children: ReactNode }) => (
  <Text category="p2" textAlign="center">
    {children}
  </Text>
);

/** What the GM answered. */
export function ReplyText({ reply }: { reply?: string }) {
  const theme = useTheme();
  // An empty reply counts as none, so callers may pass it on unchecked and no empty box appears.
  if (!reply) return null;
  return (
    <View style={[layout.reply, { backgroundColor: theme.colorBasicTransparent100 }]}>
      <ShowMoreText
        category="p2"
        italic
        textAlign="center"
        align="center"
        numberOfLines={5}
        expandedNumberOfLines={15}
      >
        {reply}
      </ShowMoreText>
    </View>
  );
}

const layout = StyleSheet.create({
  reply: { paddingHorizontal: 14, paddingVertical: 10, borderRadius: 10 },
});
