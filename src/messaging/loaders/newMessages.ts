/** Follows new and changed messages of all chats, and stores them. */
import chunk from 'lodash/chunk';
import groupBy from 'lodash/groupBy';
import maxBy from 'lodash/maxBy';
import orderBy from 'lodash/orderBy';
import { LOAD_MSGS_RESET_THRESHOLD, SERVER_LOAD_MSGS_BATCH } from '../../core/constants';
import { catchInternalError, unknownError } from '../../core/errors';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { checkPrivateChat } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { fsUserCampaigns } from '../../data/app';
import type { UserCampaign } from '../../data/app/records';
import { CHANGE, DIRECTION, OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import type { DeliveredChange } from '../../data/refs/confirmed';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import type { DocRecord } from '../../data/refs/types';
import { connection } from '../../platform/connection';
import { updateCampaignLastActiveAt } from '../chats/campaigns';
import { updateUserCampaignStatus } from '../chats/userCampaigns';
import { setMessages } from '../messages/store';
import { messagingSettings } from '../settings';
import { createFlusher } from './flusher';
import { getMessagesMarker, MESSAGE_TIME, queryAllMessages, setMessagesMarker } from './messagesMarker';

/** So many rows in one write: a page that stores a thousand at once would stand still. */
const WRITE_SIZE = 100;

/** Whether a message was saved after the user has last filed the chat. */
export const checkIsNewMessage = (
  userCampaign: Pick<UserCampaign, 'userStatusAt'> | undefined,
  message: Partial<DocRecord> | undefined,
) => {
  if (!message) return false;
  const { userStatusAt } = userCampaign ?? {};
  return !userStatusAt || Number(message._savedAt) > Number(userStatusAt);
};

const { ARCHIVED, CONTACT_DELETED } = USER_CAMPAIGN_STATUS;

/** Notes that their campaigns are active, and brings archived and deleted chats back. */
export const processChatsWithNewMessages = async (records: DocRecord[]) => {
  const userId = getUserId();
  if (!userId) return;
  const process = async (campaignId: string, messages: DocRecord[]) => {
    const newest = maxBy(messages, 'sTime');
    const record: UserCampaign | undefined = await fsUserCampaigns(userId).doc(campaignId).get();
    await updateCampaignLastActiveAt(campaignId);
    const status = record?.userStatus;
    const isFiledAway = status === ARCHIVED || (status === CONTACT_DELETED && checkPrivateChat(campaignId));
    if (isFiledAway && checkIsNewMessage(record, newest)) await updateUserCampaignStatus(campaignId, null);
  };
  await Promise.all(Object.entries(groupBy(records, 'campaignId')).map(chat => process(...chat)));
};

/** campaigns/{campaignId}/messages/{messageId} */
const getMessageDocCampaignId = (path: string) => path.split('/').at(-3);

const toRecord = (path: string, data: DocRecord): DocRecord => ({
  ...data,
  campaignId: getMessageDocCampaignId(path),
});

const timeOf = (record: DocRecord | undefined) => record?.[MESSAGE_TIME] as Date | undefined;

/** A message that was taken away, or is no longer addressed to the user, stays as it was. */
const toRecords = (changes: DeliveredChange[]) =>
  changes
    .filter(({ type }) => type !== CHANGE.REMOVED)
    .map(({ path, data }) => [path, toRecord(path, data)] as const);

export const startNewMessagesLoader = (userId: string): Release => {
  let isStopped = false;
  let release: Release | undefined;
  const report = catchInternalError('useNewMessagesLoader');

  const store = async (records: DocRecord[]) => {
    await processChatsWithNewMessages(records);
    // The newest come first to the screen.
    for (const part of chunk(orderBy(records, 'sTime', 'desc'), WRITE_SIZE)) {
      // The rows may be another user's by now.
      if (isStopped) return;
      await setMessages(part);
    }
  };
  const moveMarker = async (newest: Date | undefined) => {
    if (newest && !isStopped) await setMessagesMarker(newest);
  };

  const gathered = createFlusher<DocRecord>({
    async store(records) {
      await store(records);
      await moveMarker(timeOf(maxBy(records, MESSAGE_TIME)));
    },
    onError: report,
    interval: () => messagingSettings.storeInterval,
    retryWait: () => messagingSettings.retryWait,
  });

  const queryLater = (bound: Date) => queryAllMessages(userId).where(MESSAGE_TIME, OP.GREATER_THAN, bound);

  const listen = (bound: Date) => {
    release = remoteAdapter.onQuerySnapshot(
      queryLater(bound).orderBy(MESSAGE_TIME, DIRECTION.ASCENDING),
      ({ docs, changes }) => {
        if (isStopped) return;
        gathered.add(toRecords(changes));
        if (docs.length <= LOAD_MSGS_RESET_THRESHOLD) return;
        // The client keeps every result of a query: one that has grown long starts again behind its end.
        const newest = timeOf(maxBy(docs, MESSAGE_TIME));
        if (!newest || newest <= bound) return;
        release?.();
        listen(newest);
      },
      error => unknownError(error, `useNewMessagesLoader onSnapshot ${String(bound)}`),
    );
  };

  /**
   * What came while nobody listened, in pages and the newest first: the client hands over all that a live query finds at
   * once, and a thousand messages would hold up the screen. Gives the time of the newest one.
   */
  const loadMissed = async (since: Date) => {
    const missed = queryLater(since).orderBy(MESSAGE_TIME, DIRECTION.DESCENDING);
    const [newest] = await remoteAdapter.runPlainQuery(missed, SERVER_LOAD_MSGS_BATCH, (page, paths) => {
      if (isStopped) throw new Error('The loader was stopped');
      return store(page.map((data, i) => toRecord(paths[i] ?? '', data)));
    });
    await moveMarker(timeOf(newest));
    return timeOf(newest) ?? since;
  };

  let starts = 0;
  const start = async () => {
    const current = ++starts;
    release?.();
    const marker = await getMessagesMarker();
    if (!marker) return;
    // The live query waits for a connection, and then brings the rest.
    const bound = await loadMissed(marker).catch(() => marker);
    if (!isStopped && current === starts) listen(bound);
  };
  start().catch(report);
  const stopFollowing = connection.onChange(isConnected => {
    if (isConnected) start().catch(report);
  });

  return () => {
    isStopped = true;
    stopFollowing();
    gathered.stop();
    release?.();
  };
};
