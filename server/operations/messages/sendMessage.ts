import { ERROR_CODES } from '../../../src/core/errorCodes';
import { checkPrivateChat } from '../../../src/core/privateChat';
import { readArgs } from '../args';
import { type Operation, Refusal, serverTime } from '../cloud';
import { messagePath } from '../paths';
import { saveMedia } from '../pictures/media';
import { openScript } from '../tutorial/script';
import { announceMessage } from './announce';
import { getWritableChat, keepPrivateChat, refuse } from './chats';
import { messageArgs, readMessage, writeText } from './content';
import { openMessages } from './numbering';

/** `MESSAGE_MEDIA_TYPES` of the app. */
const IMAGE = 0;

/**
 * Stores a new message under the id that the app gave it. The app sends a message again whenever it has not seen the
 * stored copy: the same id is the same message, with its number and its dice.
 */
export const sendMessage: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { campaignId, messageId, message } = readArgs(args, { ...messageArgs, message: readMessage });
  const { text, character, build } = message;
  if (!text && !message.media) {
    throw new Refusal('failed-precondition', ERROR_CODES.SEND_MESSAGE_MISSING_FIELDS);
  }
  const path = messagePath(campaignId, messageId);

  const known = message.media ? await cloud.get(path) : undefined;
  if (message.media && !known) await getWritableChat(call, cloud, campaignId, character);
  const picture =
    message.media && !known ? await saveMedia(call, campaignId, messageId, message.media) : undefined;
  const content = picture ? { media: picture.reference, mediaType: IMAGE } : writeText(text ?? '');

  const stored = await cloud.transaction(async transaction => {
    const earlier = await transaction.get(path);
    if (earlier) {
      if (earlier.player !== uid) refuse();
      // Devices ask for what was updated since; it is no new message that would bring an archived chat back.
      transaction.update(path, { updatedAt: serverTime });
      return undefined;
    }
    const chat = await getWritableChat(call, transaction, campaignId, character);
    const messages = await openMessages(transaction, campaignId);
    if (checkPrivateChat(campaignId)) await keepPrivateChat(transaction, campaignId, chat);
    const to = [...chat.membersArray];
    const tutorial = chat.protected?.tutorial ?? undefined;
    const script = tutorial ? await openScript(call, transaction, campaignId, tutorial) : undefined;
    messages.add(messageId, { player: uid, character, ...content, tutorial, build, to });
    script?.answer({ character, ...content });
    return { chat, to };
  });

  if (!stored) {
    await picture?.discard();
    return;
  }
  try {
    await announceMessage(call, {
      campaignId,
      ...stored,
      character,
      text: 'text' in content ? content.text : undefined,
    });
  } catch (error) {
    // The message is stored: a failure would only make the app say that it was not sent.
    console.error('A new message was not announced:', error);
  }
};
