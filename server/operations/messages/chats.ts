import { PRIVACY_PRIVATE_MESSAGES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { USER_CAMPAIGN_STATUS } from '../../../src/core/fields';
import { CAMPAIGNS } from '../../../src/core/paths';
import {
  checkPrivateChat,
  contactIdFromPrivateChatId,
  getPrivateChatId,
} from '../../../src/core/privateChat';
import type { CampaignRecord } from '../../../src/messaging/permissions/roles';
import { checkCanSendAs } from '../../../src/messaging/permissions/sending';
import { type Call, type Reader, Refusal, type Transaction } from '../cloud';
import { campaignPath, userCampaignPath } from '../paths';
import { changes, newRecord } from '../records';
import { checkIsActive, checkIsBlocked, getUser } from '../users';

/** A campaign or a private chat. */
export interface Chat extends CampaignRecord {
  name?: string | null;
  membersArray: string[];
}

export const refuse = (): never => {
  throw new Refusal('permission-denied', ERROR_CODES.SEND_MESSAGE_NOW_ALLOWED);
};

export const getChat = async (reader: Reader, campaignId: string) =>
  (await reader.get(campaignPath(campaignId))) as Chat | undefined;

/** The chat, if the caller may write in it in the voice of a sender code. */
export const getWritableChat = async (
  call: Call,
  reader: Reader,
  campaignId: string,
  character: string | undefined,
): Promise<Chat> => {
  const stored = await getChat(reader, campaignId);
  const chat = checkPrivateChat(campaignId)
    ? await getWritablePrivateChat(call, reader, campaignId, stored)
    : stored;
  return chat && checkCanSendAs(chat, call.uid, character) ? chat : refuse();
};

/** One in which nobody has written yet is as it will be after the first message. */
const getWritablePrivateChat = async (
  { cloud, uid }: Call,
  reader: Reader,
  chatId: string,
  stored: Chat | undefined,
): Promise<Chat> => {
  const contactId = contactIdFromPrivateChatId(uid, chatId);
  if (!contactId || getPrivateChatId(uid, contactId) !== chatId) return refuse();
  const contact = await getUser(cloud, contactId);
  if (!checkIsActive(contact) || (await checkIsBlocked(reader, uid, contactId))) return refuse();
  if (stored) return stored;
  const asksForCampaign = contact?.privacy?.privateMessages === PRIVACY_PRIVATE_MESSAGES.SAME_CAMPAIGNS;
  if (asksForCampaign && !(await sharesCampaign(reader, uid, contactId))) return refuse();
  return { contact: true, membersArray: [uid, contactId].sort() };
};

const sharesCampaign = async (reader: Reader, uid: string, otherUid: string) => {
  const own = await reader.query({
    from: CAMPAIGNS,
    where: [
      ['membersArray', 'array-contains', uid],
      ['_deleted', '==', false],
    ],
  });
  return own.some(({ data }) => !data.contact && (data as unknown as Chat).membersArray.includes(otherUid));
};

/**
 * Makes sure that both people have their private chat, which begins with its first message and comes back with the next
 * one for who has deleted it: a device that is new to the user learns of the chat from the record alone. Among the
 * transaction's steps it stands between those that read and those that write.
 */
export const keepPrivateChat = async (transaction: Transaction, chatId: string, chat: Chat) => {
  const path = campaignPath(chatId);
  const isNew = !(await transaction.get(path));
  const records = await Promise.all(
    chat.membersArray.map(async userId => {
      const recordPath = userCampaignPath(userId, chatId);
      return { path: recordPath, stored: await transaction.get(recordPath) };
    }),
  );
  if (isNew) transaction.set(path, newRecord({ ...chat }));
  for (const record of records) {
    if (!record.stored) transaction.set(record.path, newRecord({ protected: { initialSeq: 1 } }));
    else if (record.stored.userStatus === USER_CAMPAIGN_STATUS.CONTACT_DELETED) {
      transaction.update(record.path, changes({ userStatus: null }));
    }
  }
};
