/** What the list reads and writes outside its window: one chat's messages on this device, and the user's place in it. */
import { LOAD_MSGS_BATCH, MESSAGE_STATUS, SYSTEM_TYPES } from '../../../core/constants';
import { USERS_NOTIF_FIELDS } from '../../../core/fields';
import { CAMPAIGNS, USERS_NOTIF } from '../../../core/paths';
import { getUserId } from '../../../core/store';
import { fsMessages, type LocalMessage, syncDb } from '../../../data/app';
import type { DocChange } from '../../../data/db/doc';
import { DIRECTION, type Direction, OP } from '../../../data/db/vocabulary';
import { currentUserCampaignCrud } from '../../../messaging/chats/userCampaigns';
import { downloadMessages } from '../../../messaging/messages/download';
import { getMissingSeqs } from '../../../messaging/messages/missing';
import { BASE_RESERVED_SEQ } from '../../../messaging/queue/sending';

const messagesOf = (campaignId: string) => fsMessages.where('campaignId', OP.EQUAL, campaignId);

/** The position before the first message that the user could see. */
export const getChatInitialSeq = async (campaignId: string) => {
  const record = await currentUserCampaignCrud(campaignId).get();
  return (record?.protected?.initialSeq ?? 1) - 1;
};

const lastSyncMessage = (campaignId: string) =>
  messagesOf(campaignId)
    .where('status', OP.EQUAL, MESSAGE_STATUS.SYNC)
    .orderBy('seq', DIRECTION.DESCENDING)
    .limit(1);

export const getCampaignLastSyncMessage = async (campaignId: string) =>
  (await lastSyncMessage(campaignId).get())[0];

export const campaignLastSyncMessageListener = (
  campaignId: string,
  onMessage: (message: LocalMessage | undefined) => void,
) => lastSyncMessage(campaignId).onSnapshot(([message]) => onMessage(message));

/** Of messages of the server: what waits, and the marks of missing numbers, have this device's time. */
export const getCampaignLastLocalMessageChangedAt = async (campaignId: string) => {
  const [last] = await messagesOf(campaignId)
    .where('status', OP.EQUAL, MESSAGE_STATUS.SYNC)
    .orderBy('changedAt', DIRECTION.DESCENDING)
    .limit(1)
    .get();
  return last?.changedAt;
};

export const listenForNewLocalMessages = (
  campaignId: string,
  since: Date | undefined,
  onMessages: (messages: LocalMessage[], changes: DocChange<LocalMessage>[]) => void,
) =>
  messagesOf(campaignId)
    .where('status', OP.NOT_EQUAL, MESSAGE_STATUS.MISSING)
    .where('changedAt', OP.GREATER_THAN, since ?? new Date(0))
    .orderBy('changedAt', DIRECTION.ASCENDING)
    .onSnapshot(onMessages);

/** The server counts up; who has read sets it back. */
export const setUserNotifCampaignUnreadCount = (campaignId: string, count = 0) =>
  syncDb
    .ref<number>(
      `${USERS_NOTIF}/${getUserId()}/${CAMPAIGNS}/${campaignId}/${USERS_NOTIF_FIELDS.CAMPAIGN_UNREAD}`,
    )
    .set(count);

type Comparison = '<=' | '>=' | '<' | '>';
const checkInclusive = (comparison: Comparison) => comparison.endsWith('=');

const readPage = (campaignId: string, seq: number, comparison: Comparison, direction: Direction) =>
  messagesOf(campaignId).where('seq', comparison, seq).orderBy('seq', direction).limit(LOAD_MSGS_BATCH).get();

const checkEndsHistory = (page: LocalMessage[], direction: Direction) =>
  direction === DIRECTION.DESCENDING && page.at(-1)?.system === SYSTEM_TYPES.NO_MORE_MESSAGES;

const withoutPlaceholders = (page: LocalMessage[]) =>
  page.filter(({ status }) => status !== MESSAGE_STATUS.MISSING);

/**
 * One page of a chat's messages from `seq` on, downloaded first where this device lacks some. `isLocalRangeComplete` says
 * that a short page is all there is; with `passesFailure` the caller hears of a download that failed.
 */
export const getMessages = async (
  campaignId: string,
  seq = 0,
  comparison: Comparison = '<=',
  direction: Direction = DIRECTION.DESCENDING,
  isLocalRangeComplete = false,
  passesFailure = false,
): Promise<LocalMessage[]> => {
  let page = await readPage(campaignId, seq, comparison, direction);
  const hasGap = getMissingSeqs(page, direction, seq, checkInclusive(comparison), true).length > 0;
  const isShort = page.length < LOAD_MSGS_BATCH;
  if (hasGap || (isShort && !isLocalRangeComplete && !checkEndsHistory(page, direction))) {
    try {
      await downloadMessages(campaignId, getUserId() ?? '', seq, direction);
      page = await readPage(campaignId, seq, comparison, direction);
    } catch (error) {
      if (passesFailure) throw error;
    }
  }
  const messages = withoutPlaceholders(page);
  const last = page.at(-1);
  // Numbers that are not the user's, as of a time when they had left, can fill a page: what lies behind them counts.
  const isFilled = page.length === LOAD_MSGS_BATCH && last && last.seq !== seq;
  if (!isFilled || messages.some(message => message.seq !== seq)) return messages;
  const behind = await getMessages(
    campaignId,
    last.seq,
    comparison,
    direction,
    isLocalRangeComplete,
    passesFailure,
  );
  return [...messages, ...behind];
};

/** What this device holds of a page: all of it, the part before the first hole, and whether that is the whole page. */
export const getLocalMessages = async (
  campaignId: string,
  seq: number,
  comparison: Comparison,
  direction: Direction,
) => {
  const page = await readPage(campaignId, seq, comparison, direction);
  // Messages that wait are numbered far behind the others: between the two nothing is known to lack.
  const [waiting, numbered] = [
    page.filter(message => message.seq > BASE_RESERVED_SEQ),
    page.filter(message => message.seq <= BASE_RESERVED_SEQ),
  ];
  const start = seq > BASE_RESERVED_SEQ ? (numbered[0]?.seq ?? seq) : seq;
  const [missing] = getMissingSeqs(
    numbered,
    direction,
    start,
    start !== seq || checkInclusive(comparison),
    true,
  );
  const isBefore = (message: LocalMessage) =>
    missing === undefined ||
    (direction === DIRECTION.ASCENDING ? message.seq < missing : message.seq > missing);
  const isWhole =
    missing === undefined && (page.length === LOAD_MSGS_BATCH || checkEndsHistory(page, direction));
  const messages = withoutPlaceholders([...waiting, ...numbered.filter(isBefore)]);
  return { all: withoutPlaceholders(page), messages, isWhole };
};
