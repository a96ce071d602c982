import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useUserId } from '../../core/store';
import { type Campaign, type LocalMessage, MESSAGE_READ, MESSAGE_STATUS } from '../../data/app';
import { getMessagePermissions } from '../../messaging/permissions/messages';
import { checkIsMessageChangeDeleted } from '../../messaging/queue/changes';
import { Button, Text, View } from '../../ui/kit';
import { MessageParsed } from '../../ui/message';
import { UserOnlyName } from '../../ui/names';

const STATUS_WORDS = {
  [MESSAGE_STATUS.PENDING]: 'waiting',
  [MESSAGE_STATUS.SYNC]: 'stored',
  [MESSAGE_STATUS.ERROR]: 'refused',
  [MESSAGE_STATUS.MISSING]: 'not for this user',
};

/** What the row says of itself beside its text. */
const describe = ({ status, seq, read, change }: LocalMessage, isOwn: boolean) =>
  [
    STATUS_WORDS[status],
    status === MESSAGE_STATUS.SYNC && `#${seq}`,
    !!change && (checkIsMessageChangeDeleted({ change }) ? 'deleted' : 'edited'),
    !isOwn && status === MESSAGE_STATUS.SYNC && (read === MESSAGE_READ.READ ? 'read' : 'unread'),
  ]
    .filter(Boolean)
    .join(', ');

interface MessageRowProps {
  message: LocalMessage;
  campaign?: Campaign;
  onEdit: (message: LocalMessage) => void;
  onDelete: (message: LocalMessage) => void;
}

export const MessageRow = memo(function MessageRow({ message, campaign, onEdit, onDelete }: MessageRowProps) {
  const { campaignId, player, character, system, text, dice } = message;
  const isDeleted = checkIsMessageChangeDeleted(message);
  const me = useUserId();
  const rights = getMessagePermissions(campaign, message, me);
  return (
    <View role="listitem" row align="center" style={layout.row}>
      <View style={layout.content}>
        <View row style={layout.head}>
          <UserOnlyName userId={player} canShowYou category="s2" />
          <Text category="c1" appearance="hint" numberOfLines={1}>
            {describe(message, player === me)}
          </Text>
        </View>
        {system ? (
          <Text appearance="hint">{system}</Text>
        ) : (
          <MessageParsed
            text={text}
            dice={dice}
            campaignId={campaignId}
            character={character}
            style={isDeleted && layout.deleted}
          />
        )}
      </View>
      {rights.EDIT_MESSAGE && (
        <Button size="tiny" appearance="ghost" onPress={() => onEdit(message)}>
          Edit
        </Button>
      )}
      {(rights.DELETE_SELF_MESSAGE || rights.DELETE_OWNER_MESSAGE) && (
        <Button size="tiny" appearance="ghost" status="danger" onPress={() => onDelete(message)}>
          Delete
        </Button>
      )}
    </View>
  );
});
MessageRow.displayName = 'MessageRow';

const layout = StyleSheet.create({
  row: { paddingHorizontal: 12, paddingVertical: 6, gap: 4 },
  content: { flex: 1, gap: 2 },
  head: { gap: 8, alignItems: 'baseline' },
  deleted: { textDecorationLine: 'line-through' },
});
