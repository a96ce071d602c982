import { useEffect } from 'react';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { Toast } from '../../core/toast';
import { useCampaign, useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { useLatest } from '../form/fieldHooks';
import { useVoiceName } from '../senders';

const { ME, GM, NPC, CHARACTER } = CHAT_SENDER_TYPES;

/** Falls back to the user, and says so, when they may no longer speak in the chosen voice; an edit keeps its message's. */
export const useUsableSender = (
  campaignId: string,
  chatSender: ChatSender,
  isEditing: boolean,
  onSenderChanged?: (chatSender: ChatSender) => void,
) => {
  const { t } = useTranslation();
  const { type, sender } = chatSender;
  const name = useVoiceName(chatSender);
  const [campaign] = useCampaign(campaignId);
  const [record, { loading }] = useUserCampaign(campaignId);
  const rights = useCampaignPermissions(campaignId, type === CHARACTER ? sender.key : undefined);
  const isUsable =
    type === ME ||
    (type === GM && rights[ACTIONS.CHAT.SEND_MESSAGE_AS_NARRATOR]) ||
    (type === CHARACTER && rights[ACTIONS.CHAT.SEND_MESSAGE_AS_CHAR]) ||
    (type === NPC && rights[ACTIONS.CHAT.SEND_MESSAGE_AS_NPC] && !!record?.lastNPCs?.includes(sender));
  // Records that are still being read give no rights at all.
  const isLost = !!campaign && !loading && !isEditing && !isUsable;
  const fallBack = useLatest(() => {
    if (!onSenderChanged) return;
    onSenderChanged({ type: ME, sender: ME });
    if (name) Toast.warning(t('client:chat.charactersTray.lost', { name }));
  });
  useEffect(() => {
    if (isLost) fallBack.current();
  }, [isLost, fallBack]);
};
