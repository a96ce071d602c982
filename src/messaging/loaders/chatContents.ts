/** What stands in a chat besides its row: people or characters, and the messages with which it opens. */
import maxBy from 'lodash/maxBy';
import { LOAD_MSGS_BATCH } from '../../core/constants';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { dbUsers, fsLookingForPlayers, updateChatName } from '../../data/app';
import type { Campaign } from '../../data/app/records';
import { DIRECTION, PLAIN_OPTIONS, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { DocRecord } from '../../data/refs/types';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import { downloadMessages, downloadNewMessages, NEWEST_SEQ } from '../messages/download';
import { restoreCampaign } from './restoreCampaign';

const loadCharacters = (chatId: string) => fsCampaignsCharacters(chatId).get(PLAIN_OPTIONS);
const loadSheetTemplates = (chatId: string) => fsCampaignsSheetTemplates(chatId).get(PLAIN_OPTIONS);
/** Only of a campaign that the user has opened, on whichever device: strangers may have added them, and fill the sheets. */
export const loadSheets = (chatId: string) =>
  Promise.all([loadCharacters(chatId), loadSheetTemplates(chatId)]);
const loadLFP = (chatId: string) => fsLookingForPlayers.doc(chatId).get(REMOTE_OPTIONS);

const loadPrivateChatUser = async (chatId: string, userId: string) => {
  const contactId = contactIdFromPrivateChatId(userId, chatId);
  const user = contactId && (await dbUsers.child(contactId).get(REMOTE_OPTIONS));
  if (user && user.name) await updateChatName(chatId, user.name);
};

/**
 * The messages around the point up to which the user has read: a page before it, and everything after it; the newest page
 * where there is none. `firstSeq` is the first one of the user's stay. Gives the time of the newest that somebody wrote.
 */
export const loadInitialMessages = async (chatId: string, userId: string, firstSeq = 0, readSeq?: number) => {
  const start = readSeq === undefined ? NEWEST_SEQ : Math.max(readSeq, firstSeq);
  const messages: DocRecord[] = (
    await Promise.all([
      downloadMessages(chatId, userId, start, DIRECTION.DESCENDING, LOAD_MSGS_BATCH),
      readSeq === undefined ? [] : downloadNewMessages(chatId, userId, start),
    ])
  ).flat();
  const newest = maxBy(
    messages.filter(({ system }) => !system),
    'sTime',
  );
  return newest?.sTime instanceof Date ? newest.sTime : undefined;
};

export const loadForMember = async (
  userId: string,
  chatId: string,
  { contact, owner }: Partial<Campaign>,
  hasOpened: boolean,
) => {
  if (contact) await Promise.all([restoreCampaign(chatId), loadPrivateChatUser(chatId, userId)]);
  else {
    await Promise.all([owner === userId && loadLFP(chatId), hasOpened && loadSheets(chatId)]);
  }
};
