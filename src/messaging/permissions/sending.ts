import { isNarrator, isNPC } from '../senders/codes';
import { ACTIONS } from './actions';
import { getCampaignPermissions } from './campaigns';
import type { CampaignRecord, Maybe } from './roles';

const getSendAction = (code: Maybe<string>) => {
  if (!code) return ACTIONS.CHAT.SEND_MESSAGE;
  if (isNarrator(code)) return ACTIONS.CHAT.SEND_MESSAGE_AS_NARRATOR;
  return isNPC(code) ? ACTIONS.CHAT.SEND_MESSAGE_AS_NPC : ACTIONS.CHAT.SEND_MESSAGE_AS_CHAR;
};

/** Whether a user may send a new message in the voice of a sender code; without a code, as themself. */
export const checkCanSendAs = (
  campaign: Maybe<CampaignRecord>,
  userId: Maybe<string>,
  code?: Maybe<string>,
) => {
  const permissions = getCampaignPermissions(campaign, userId, code);
  return permissions[ACTIONS.CHAT.SEND_MESSAGE] && permissions[getSendAction(code)];
};
