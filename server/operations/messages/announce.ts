import { MUTE_FOREVER, NOTIFICATION_HANDLES, NOTIFICATION_TYPES } from '../../../src/core/constants';
import { translate } from '../../../src/i18n/server';
import { findCharacter } from '../../../src/messaging/permissions/roles';
import { getCharacterName, getNPCName, isNarrator, isNPC } from '../../../src/messaging/senders/codes';
import { limitText, stripHtml, unescapeText } from '../../../src/messaging/text/escaping';
import type { Call } from '../cloud';
import { unreadNode, userCampaignPath } from '../paths';
import { type PushText, sendPush } from '../push';
import { getUser } from '../users';
import type { Chat } from './chats';
import { countUnread } from './unread';

/** A message that has been stored. */
interface Announced {
  campaignId: string;
  chat: Chat;
  to: string[];
  character?: string;
  /** None for a picture. */
  text?: string;
}

const PUSH_LENGTH = 200;

/** Tells everybody else of a new message: their unread counters, and pushes where the chat is not muted. */
export const announceMessage = async (call: Call, message: Announced) => {
  const { cloud, uid } = call;
  const { campaignId, to } = message;
  await countUnread(call, campaignId, to);
  const name = (await getUser(cloud, uid))?.name ?? '';
  await Promise.all(
    to
      .filter(userId => userId !== uid)
      .map(async userId => {
        const record = await cloud.get(userCampaignPath(userId, campaignId));
        if (checkIsMuted(record?.muted, call.now())) return;
        const unread = await cloud.realtime.get(unreadNode(userId, campaignId));
        await sendPush(cloud, userId, locale => writePush(message, name, locale), {
          data: { type: NOTIFICATION_TYPES.NEW_MESSAGE, handler: NOTIFICATION_HANDLES.OPEN_CHAT, campaignId },
          group: campaignId,
          isFollowing: Number(unread ?? 0) > 1,
        });
      }),
  );
};

const checkIsMuted = (muted: unknown, now: Date) =>
  muted === MUTE_FOREVER || (muted instanceof Date && muted > now);

const writePush = ({ chat, character, text }: Announced, player: string, locale?: string): PushText => {
  const body =
    text === undefined
      ? translate(locale, 'shared:common.picture')
      : limitText(unescapeText(stripHtml(text)), PUSH_LENGTH);
  if (chat.contact) return { title: player, body };
  return { title: chat.name ?? '', body: `${getSenderName(chat, character, player, locale)}: ${body}` };
};

const getSenderName = (chat: Chat, character: string | undefined, player: string, locale?: string) => {
  if (!character) return player;
  if (isNarrator(character)) return translate(locale, 'shared:terms.gm');
  return isNPC(character) ? getNPCName(character) : getCharacterName(findCharacter(chat, character));
};
