/*
 * Draws one row of the moderators' decisions: a dot for unread ones, a title and the message.
 * `WarningTitle` puts together what the decision is about, how long ago it was made and a headline
 * chosen by its `command`. The `unread` flag of the item changes colours and nothing else.
 */
import { StyleSheet } from 'react-native';
import { MODERATION_LFP_BAN_TIMEOUT } from '../../core/constants';
import type { Activity } from '../../data/app';
import { exists, useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { HR, ListItem, Text, useTheme, View } from '../../ui/kit';
import { useCoralInk } from '../coralInk';

function WarningTitle({ item }: { item: Activity }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const coral = useCoralInk();
  const { unread, context, command, data, _createdAt } = item;
  // The first name that is present wins: the campaign's, then the one under `lfp`, then the flat
  // `campaignName`. An item that has none of them still gets its line.
  const name = data?.campaign?.name ?? data?.lfp?.name ?? data?.campaignName ?? '';
  // A later version of the server may decide what this one has no words for.
  const decision = `client:moderationWarnings.actions.${command}`;
  // `command` goes into the key as it arrives, so the key must be known to exist before it is
  // translated. Both possible headlines receive the same `timeout`, whether or not their text
  // mentions it.
  const headline = exists(decision) ? decision : 'client:moderationWarnings.actions.other';
  return (
    <>
      <View row justify="space-between" style={layout.line}>
        <Text
          category="c1"
          numberOfLines={1}
          color={unread ? coral : theme.textHintColor}
          style={layout.about}
        >
          {!!context && t(`client:moderationWarnings.contexts.${context}`, { campaignName: name })}
        </Text>
        <Text category="c1" status={unread ? 'info' : undefined} appearance="hint" style={layout.age}>
          {!!_createdAt && getSince(_createdAt)}
        </Text>
      </View>
      <Text category="s1" mv={2}>
        {t(headline, { timeout: MODERATION_LFP_BAN_TIMEOUT })}
      </Text>
    </>
  );
}

/**
 * A read item keeps the dot's size and margins and loses just its colour, so the texts of read and
 * unread rows stay aligned.
 */
const UnreadBadge = ({ unread }: { unread?: boolean }) => {
  const theme = useTheme();
  return <View style={[layout.dot, unread && { backgroundColor: theme.colorInfo500 }]} />;
};

/** One decision of the moderators. */
export function ModerationWarningItem({ item }: { item: Activity }) {
  // The message is tested for being empty, not just absent: an empty one also gets the substitute
  // text, in italics.
  const { t } = useTranslation();
  return (
    <ListItem
      alignItems="flex-start"
      left={<UnreadBadge unread={item.unread} />}
      title={<WarningTitle item={item} />}
      description={
        <Text category="p2" appearance="hint" italic={!item.message}>
          {item.message || t('client:moderationWarnings.noModerationMessage')}
        </Text>
      }
      separator={<HR marginVertical={0} />}
      touchContainerStyle={layout.row}
    />
  );
}

/**
 * In the upper line the context gives way and is cut to one line when a campaign has a long name,
 * while the age beside it keeps its full width.
 */
const layout = StyleSheet.create({
  dot: { width: 10, height: 10, borderRadius: 5, marginTop: 5, marginRight: 10 },
  line: { gap: 10 },
  about: { flexShrink: 1 },
  // A browser would break its words first.
  age: { flexShrink: 0 },
  row: { paddingVertical: 14 },
});
