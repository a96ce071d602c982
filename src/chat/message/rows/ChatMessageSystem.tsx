/*
 * Sets the text of a system message in the middle of a row, with a line on either side that takes
 * up the space left.
 */
import { StyleSheet } from 'react-native';
import type { LocalMessage } from '../../../data/app/records';
import { HR, useTheme, View } from '../../../ui/kit';
import { SystemMessageText } from '../../../ui/message';

/** What happened to the campaign, between two rules. */
export function ChatMessageSystem({ currentMessage }: { currentMessage: LocalMessage }) {
  const theme = useTheme();
  // One element can stand in two places, since React elements are not changed after they are made.
  const rule = <HR flex color={theme.colorBasicTransparent400} marginHorizontal={0} />;
  return (
    <View row align="center" style={layout.row}>
      {rule}
      <SystemMessageText currentMessage={currentMessage} uppercase textAlign="center" style={layout.text} />
      {rule}
    </View>
  );
}

/**
 * In a row 300 wide the text takes at most 225 and its margins 30, which leaves 45 for the two
 * lines.
 */
const layout = StyleSheet.create({
  row: { margin: 10 },
  // The rules never vanish.
  text: { maxWidth: '75%', marginHorizontal: 15, fontSize: 12, lineHeight: 16, letterSpacing: 0.5 },
});
