/*
 * Draws one row as padded plain text: its `system` text unless that is null or undefined,
 * otherwise the message's own.
 */
import { memo } from 'react';
import { Text, View } from '../../ui/kit';
import type { ListRow } from './logic';

/** Until the bubbles are there. */
export const ChatMessage = memo(function ChatMessage({
  currentMessage,
}: {
  currentMessage: ListRow;
  previousMessage?: ListRow;
  chatSettings?: object;
}) {
  return (
    <View p={10}>
      <Text>{currentMessage.system ?? currentMessage.text}</Text>
    </View>
  );
});
