import { useEffect } from 'react';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { useCampaign, useUserCampaign } from '../../data/app';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { useLatest } from '../form/fieldHooks';

const { ME, GM, NPC, CHARACTER } = CHAT_SENDER_TYPES;

/** Falls back to the user when they may no longer speak in the chosen voice; an edit keeps the voice of its message. */
export const useUsableSender = (
  campaignId: string,
  { type, sender }: ChatSender,
  isEditing: boolean,
  onSenderChanged?: (chatSender: ChatSender) => void,
) => {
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
  const latest = useLatest(onSenderChanged);
  useEffect(() => {
    if (isLost) latest.current?.({ type: ME, sender: ME });
  }, [isLost, latest]);
};
