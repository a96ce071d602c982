import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import type { CampaignCharacter } from '../../data/app/records';
import { type CampaignRecord, findCharacter, type Maybe } from '../permissions/roles';
import { isNarrator, isNPC } from './codes';

const { ME, GM, NPC, CHARACTER } = CHAT_SENDER_TYPES;

/** The voice chosen for the next message. Of a character only the `key` is sent; the rest is drawn. */
export type ChatSender =
  | { type: typeof ME; sender: typeof ME }
  | { type: typeof GM; sender: typeof GM }
  | { type: typeof NPC; sender: string }
  | { type: typeof CHARACTER; sender: CampaignCharacter & { key: string } };

export const DEFAULT_CHAT_SENDER: ChatSender = { type: ME, sender: ME };

/** The voice that a chat's record holds. */
export const readChatSender = (
  stored: Maybe<Partial<ChatSender>>,
  otherwise: ChatSender = DEFAULT_CHAT_SENDER,
) => (stored?.type ? (stored as ChatSender) : otherwise);

/** The sender code of a chosen voice; nothing for the user's own. */
export const getSenderCharacter = (chatSender: Maybe<Partial<ChatSender>>) => {
  switch (chatSender?.type) {
    case CHARACTER:
      return chatSender.sender?.key;
    case NPC:
    case GM:
      return chatSender.sender;
    default:
      return undefined;
  }
};

/** The voice in which a stored message speaks: `getSenderCharacter` gives its code again, whatever the campaign holds. */
export const toChatSender = (
  message: Maybe<{ character?: string | null }>,
  campaign: Maybe<CampaignRecord>,
): Partial<ChatSender> => {
  if (!message) return {};
  const code = message.character;
  if (!code) return DEFAULT_CHAT_SENDER;
  if (isNarrator(code)) return { type: GM, sender: GM };
  if (isNPC(code)) return { type: NPC, sender: code };
  return {
    type: CHARACTER,
    sender: { ...(findCharacter(campaign, code) as CampaignCharacter | undefined), key: code },
  };
};
