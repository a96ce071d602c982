/** Follows the user's own records of campaigns and private chats, and changes the chat list after them. */
import { CHAT_STATUS, CHAT_TYPES, CHAT_USER_STATUS_INVERTED } from '../../core/chatEnums';
import { getSyncTimestamp } from '../../core/clock';
import { catchInternalError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS, USER_CAMPAIGN_STATUS } from '../../core/fields';
import { checkPrivateChat, contactIdFromPrivateChatId } from '../../core/privateChat';
import {
  dbUsers,
  fsChats,
  fsUserCampaigns,
  getUserName,
  setChat,
  updateChat,
  updateChatStatus,
  updateChatUserStatus,
} from '../../data/app';
import type { Campaign, Chat, UserCampaign } from '../../data/app/records';
import { CHANGE, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import type { DocRecord, LoadedChange } from '../../data/refs/types';
import { checkCampaignIsDeleted, getCampaign, setCampaign } from '../chats/campaigns';
import { deleteChat } from '../chats/deleteChat';
import { downloadNewMessages, getServerLastMessage } from '../messages/download';
import { getChatSeq } from '../messages/readPositions';
import { setCampaignMessages } from '../messages/store';
import { createTurns } from '../turns';
import { createChatRows, loadInitialCampaignData, queueInitialLoad } from './initialData';
import { prepareMessagesMarker } from './messagesMarker';
import { restoreCampaign } from './restoreCampaign';

/** What a chat begins with that needs no other data: all from the read position on, or else the newest message. */
export const populateLastMessages = async (chatId: string, userId: string) => {
  const readSeq = await getChatSeq(chatId, userId, REMOTE_OPTIONS);
  if (readSeq) await downloadNewMessages(chatId, userId, readSeq);
  else await setCampaignMessages(chatId, await getServerLastMessage(chatId, userId));
};

/** The changes of one chat follow one another, as they were made. */
const inTurn = createTurns();

interface Changed {
  userId: string;
  chatId: string;
  record: UserCampaign;
  isGone: boolean;
  isPrivate: boolean;
  /** The server's last copy for somebody who has left. */
  copy?: Campaign;
  /** None where the record has a value that this version does not know. */
  userStatus?: UserCampaign['userStatus'];
}

const read = (userId: string, { type, data }: LoadedChange): Changed => {
  const record = data as UserCampaign;
  const { userStatus } = record;
  return {
    userId,
    chatId: record.key,
    record,
    isGone:
      type === CHANGE.REMOVED || !!record._deleted || userStatus === USER_CAMPAIGN_STATUS.CONTACT_DELETED,
    isPrivate: checkPrivateChat(record.key),
    copy: record.protected?.campaign,
    userStatus: userStatus && CHAT_USER_STATUS_INVERTED[userStatus] ? userStatus : undefined,
  };
};

/** Who left may have been back and gone again while this device was away: then the copy is a later one. */
const keepLastCopy = async ({ chatId, copy }: Changed) => {
  const known = await getCampaign(chatId);
  const isKnown = checkCampaignIsDeleted(known) && Number(known?._savedAt) >= Number(copy?._savedAt);
  if (copy && !isKnown) await setCampaign(chatId, copy, CAMPAIGN_LOCAL_STATUS.DELETED);
};

const updateRow = async (row: Chat, changed: Changed) => {
  const { chatId, record, isGone, isPrivate, userStatus } = changed;
  const { READY, LEFT_CHAT, NEW_CONTACT } = CHAT_STATUS;
  const hasLeft = !isPrivate && !!record.protected?.removedAt;
  const isBack = isPrivate ? row.status === NEW_CONTACT : row.status === LEFT_CHAT && !hasLeft;
  if (isGone) {
    await deleteChat(chatId);
    return;
  }
  // A chat that still loads takes the copy at its end.
  if (hasLeft && (row.status === READY || row.status === LEFT_CHAT)) await keepLastCopy(changed);
  if (hasLeft && row.status === READY) await updateChatStatus(chatId, LEFT_CHAT, getSyncTimestamp());
  else if (isBack) await updateChat(chatId, { status: READY, userStatus: userStatus ?? null });
  else if ((row.userStatus ?? undefined) !== (record.userStatus || undefined)) {
    await updateChatUserStatus(chatId, userStatus);
  }
};

/** The user's own change stands in the record at once; one that the server refuses goes from it again. */
const followFlag = (userId: string, record: DocRecord) => {
  const { chatId, isGone, userStatus } = read(userId, { type: CHANGE.MODIFIED, data: record });
  return inTurn(chatId, async () => {
    const row = isGone ? undefined : await fsChats.doc(chatId).get();
    if (row && (row.userStatus ?? undefined) !== userStatus) await updateChatUserStatus(chatId, userStatus);
  });
};

const createLoadingRow = ({ chatId, record }: Changed, chat: Pick<Chat, 'type' | 'name'>) =>
  setChat(chatId, {
    ...chat,
    status: CHAT_STATUS.LOADING,
    userStatus: record.userStatus || undefined,
    lastActivityAt: record._savedAt,
  });

/** Says that it is loading until its messages are there: what was cut off or has failed is taken up again. */
const createLoadedRow = async (
  changed: Changed,
  { status, ...chat }: Pick<Chat, 'type' | 'status' | 'name'>,
) => {
  const { userId, chatId, isPrivate } = changed;
  await createLoadingRow(changed, chat);
  try {
    if (isPrivate) await restoreCampaign(chatId);
    await populateLastMessages(chatId, userId);
  } catch (error) {
    await updateChatStatus(chatId, CHAT_STATUS.ERROR);
    throw error;
  }
  await updateChatStatus(chatId, status);
};

const createRow = async (changed: Changed) => {
  const { userId, chatId, record, isPrivate, copy } = changed;
  if (isPrivate) {
    const contactId = contactIdFromPrivateChatId(userId, chatId);
    const contact = contactId ? await dbUsers.child(contactId).get(REMOTE_OPTIONS) : undefined;
    const name = getUserName(contactId, contact);
    await createLoadedRow(changed, { type: CHAT_TYPES.PRIVATE_CHAT, status: CHAT_STATUS.READY, name });
    return;
  }
  if (record.protected?.removedAt) {
    if (!copy) return;
    await setCampaign(chatId, copy, CAMPAIGN_LOCAL_STATUS.DELETED);
    const name = copy.name ?? '???';
    await createLoadedRow(changed, { type: CHAT_TYPES.CAMPAIGN, status: CHAT_STATUS.LEFT_CHAT, name });
    return;
  }
  // The campaign makes its own row when it comes. One that came before this record could not.
  const campaign = await getCampaign(chatId);
  if (campaign?.localStatus !== CAMPAIGN_LOCAL_STATUS.ACTIVE) return;
  if ((await createChatRows(userId, [campaign])).length) {
    await queueInitialLoad(() => loadInitialCampaignData(userId, chatId, campaign));
  }
};

const handle = (changed: Changed, isEmpty: boolean) =>
  inTurn(changed.chatId, async () => {
    const row = isEmpty ? undefined : await fsChats.doc(changed.chatId).get();
    if (row) await updateRow(row, changed);
    else if (!changed.isGone) await createRow(changed);
  });

/** What it lacks is loaded with all that is unfinished. The user's present campaigns make their own rows. */
const createUnfinishedRow = async (changed: Changed) => {
  const { chatId, record, isPrivate, copy } = changed;
  if (isPrivate) await createLoadingRow(changed, { type: CHAT_TYPES.PRIVATE_CHAT });
  else if (record.protected?.removedAt && copy) {
    await setCampaign(chatId, copy, CAMPAIGN_LOCAL_STATUS.DELETED);
    await createLoadingRow(changed, { type: CHAT_TYPES.CAMPAIGN, name: copy.name });
  }
};

/** Each change is told once, and the app may have ended before the chat list had followed it. */
const followKnown = async (userId: string) => {
  const records = await fsUserCampaigns(userId).get();
  const rows = await fsChats.getList(records.map(({ key }) => key));
  await Promise.all(
    records.map(async (data, i) => {
      const row = rows[i];
      const changed = read(userId, { type: CHANGE.MODIFIED, data });
      if (row) await updateRow(row, changed);
      else if (!changed.isGone) await createUnfinishedRow(changed);
    }),
  );
};

export const startUserCampaignsLoader = (userId: string, onLoaded: () => void): Release => {
  let isStopped = false;
  const releases: Release[] = [];
  const report = catchInternalError('useUserCampaignsLoader');

  const onChanges = async (changes: LoadedChange[]) => {
    const isEmpty = !(await fsChats.localCount());
    await Promise.all(changes.map(change => handle(read(userId, change), isEmpty).catch(report)));
  };

  const start = async () => {
    await prepareMessagesMarker(userId, () => isStopped);
    if (!isStopped) await followKnown(userId);
    if (isStopped) return;
    const records = fsUserCampaigns(userId);
    releases.push(
      records.onLoad(changes => void onChanges(changes).catch(report).finally(onLoaded), report),
      records.onSnapshot((_, changes) => {
        for (const { type, data } of changes) {
          if (type === CHANGE.MODIFIED) followFlag(userId, data).catch(report);
        }
      }, report),
    );
  };
  start().catch(report);

  return () => {
    isStopped = true;
    for (const release of releases) release();
  };
};
