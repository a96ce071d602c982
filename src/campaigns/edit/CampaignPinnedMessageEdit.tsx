/*
 * Edits the message pinned to a campaign, with a preview above the field. The preview reads the
 * editor's current value, so it follows the typing, while the stored campaign changes only through
 * `save`. Clearing is an ordinary edit to an empty text.
 */
import { StyleSheet } from 'react-native';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { callableCampaignUpdate } from '../../core/callables';
import { FIELD_LIMITS } from '../../core/constants';
import type { ScreenProps } from '../../core/routes';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import { PinnedMessage } from '../../ui/campaigns';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, Form, Screen, View } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';

export function CampaignPinnedMessageEdit({
  route: {
    params: { campaignId },
  },
}: ScreenProps<'CAMPAIGN_PINNED_MESSAGE_EDIT'>) {
  const { t } = useTranslation();
  const [campaign, meta] = useCampaign(campaignId);
  // Null from the store becomes undefined, so both count as never set. There are no rules here;
  // the field's `maxLength` is the limit this screen sets.
  const editor = useEditor<{ pinned?: string }>({
    context: 'PinnedMessageEdit onSave',
    // One that was never set is not the same as an empty one: only the former shows game masters a hint.
    stored: { pinned: campaign?.pinned ?? undefined },
    // The default turns a message that was never set into an empty text, so the call always
    // carries a string.
    save: async ({ pinned = '' }) => {
      await callableCampaignUpdate({ campaignId, campaign: { pinned } });
      // After the call, so that only a change the server accepted is logged. An empty message
      // counts as cleared.
      logEvent(pinned ? 'PINNED_MESSAGE_SAVED' : 'PINNED_MESSAGE_CLEARED');
      // Who sees finds it above the chat.
      say(t('client:campaign.edit.campaignUpdated'));
    },
  });
  // The preview uses `||` and not `??`, so that an empty text gets the placeholder just as a
  // missing one does. The clear button sets '' through `onChange` instead of calling the server
  // itself; undefined would mean "never set", which is a different state.
  return (
    <Screen>
      <DataHandlerView data={campaign} meta={meta}>
        <View level="2" style={layout.stage}>
          <PinnedMessage message={editor.values.pinned || t('client:campaign.pinnedMessage.seePreview')} />
        </View>
        <Form {...editor} contentPadding={15} contentContainerStyle={layout.fields}>
          <Form.Input
            field="pinned"
            autoFocus={canHover()}
            label={t('client:campaign.pinnedMessage.title')}
            multiline
            dynamicHeight
            maxNumberOfLines={5}
            maxLength={FIELD_LIMITS.PINNED}
          />
          <View center>
            <Button
              size="small"
              status="danger"
              appearance="outline"
              onPress={() => editor.onChange({ pinned: '' })}
            >
              {t('client:campaign.pinnedMessage.clearMessage')}
            </Button>
          </View>
        </Form>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  stage: { height: 84 },
  fields: { gap: 12 },
});
