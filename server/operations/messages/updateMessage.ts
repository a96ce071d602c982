import { MESSAGE_CHANGE_TYPES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { getMessagePermissions } from '../../../src/messaging/permissions/messages';
import { prepareText } from '../../../src/messaging/text/escaping';
import { readArgs } from '../args';
import { erase, type Operation, Refusal } from '../cloud';
import { messagePath } from '../paths';
import { getWritableChat, refuse } from './chats';
import { messageArgs, readMessage, writeText } from './content';
import { changed, getMessage } from './storedMessage';

/** The sender's new text and voice; of a picture only the voice changes. */
export const updateMessage: Operation = async (call, args) => {
  const { campaignId, messageId, message } = readArgs(args, { ...messageArgs, message: readMessage });
  const { text, character, build } = message;
  const path = messagePath(campaignId, messageId);
  const content = text === undefined ? {} : writeText(text);

  await call.cloud.transaction(async transaction => {
    const stored = await getMessage(transaction, campaignId, messageId);
    if (!stored) return refuse();
    // Sent again after its answer was lost: its dice have been rolled, and a rolled message cannot be edited.
    const isRepeated =
      stored.change === MESSAGE_CHANGE_TYPES.EDITED &&
      (stored.character ?? undefined) === character &&
      (text === undefined || (stored.origText ?? stored.text) === prepareText(text));
    // Who may no longer speak in a voice may still mend what they have said in it.
    const isNewVoice = (stored.character ?? undefined) !== character;
    const chat = await getWritableChat(call, transaction, campaignId, isNewVoice ? character : undefined);
    const before = isRepeated ? { ...stored, origText: null } : stored;
    if (!getMessagePermissions(chat, before, call.uid).EDIT_MESSAGE) refuse();
    if (isRepeated) return transaction.update(path, changed({}));

    if (text === '') throw new Refusal('failed-precondition', ERROR_CODES.SEND_MESSAGE_MISSING_FIELDS);
    const edit = {
      ...(stored.media ? {} : content),
      character: character ?? erase,
      change: MESSAGE_CHANGE_TYPES.EDITED,
      // Who is no longer a member keeps the message as it was.
      to: (stored.to ?? []).filter(userId => chat.membersArray.includes(userId)),
      ...(build !== undefined && { build }),
    };
    return transaction.update(path, changed(edit));
  });
};
