/** Loads chats that are new on this device. Their rows in the chat list tell how far each is. */
import pLimit from 'p-limit';
import { CHAT_STATUS, CHAT_TYPES, type ChatStatus } from '../../core/chatEnums';
import { internalError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS, USER_CAMPAIGN_STATUS } from '../../core/fields';
import { persist } from '../../core/persist';
import { createQueue } from '../../core/queue';
import { getUserId } from '../../core/store';
import { wait } from '../../core/wait';
import {
  deleteChatRow,
  fsChats,
  fsLookingForPlayers,
  fsUserCampaigns,
  setChats,
  updateChat,
  updateChatStatus,
} from '../../data/app';
import type { Campaign, Chat, UserCampaign } from '../../data/app/records';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';
import { setCampaign } from '../chats/campaigns';
import { getUserCampaign, getUserCampaigns } from '../chats/userCampaigns';
import { getChatSeq } from '../messages/readPositions';
import { messagingSettings } from '../settings';
import { loadForMember, loadInitialMessages } from './chatContents';

const inLimit = pLimit(messagingSettings.parallelLoads);
const inTurn = createQueue();

/** The chats that are being loaded, each with the newest that has been heard of its campaign meanwhile. */
const loading = new Map<string, Campaign | undefined>();
const markLoaded = (chatId: string) => void loading.delete(chatId);

const isContactDeleted = (record: UserCampaign) => record.userStatus === USER_CAMPAIGN_STATUS.CONTACT_DELETED;

export const getChatDataFromCampaign = <Extra extends Partial<Chat>>(
  campaign: Partial<Campaign>,
  userCampaign: UserCampaign | undefined,
  extra: Extra,
) => ({
  ...extra,
  type: campaign.contact ? CHAT_TYPES.PRIVATE_CHAT : CHAT_TYPES.CAMPAIGN,
  userStatus: userCampaign?.userStatus ?? undefined,
  ...(!campaign.contact && { name: campaign.name }),
});

export interface NewChat {
  campaign: Campaign;
  userCampaign: UserCampaign;
}

/** As far as it is known before its messages are. */
export const getLastActivity = ({ lastActiveAt, _savedAt }: Campaign) => lastActiveAt ?? _savedAt;

/** Those that are not being loaded already: they take the newer campaign. */
const getWaiting = (campaigns: Campaign[]) =>
  campaigns.filter(campaign => {
    const isLoading = loading.has(campaign.key);
    if (isLoading) loading.set(campaign.key, campaign);
    return !isLoading;
  });

/**
 * Gives campaigns their rows in the chat list, in one write, unless they have them or the user has no record of them.
 * Tells which are new.
 */
export const createChatRows = (userId: string, campaigns: Campaign[]): Promise<NewChat[]> =>
  inTurn(async () => {
    const waiting = getWaiting(campaigns);
    const rows = await fsChats.getList(waiting.map(({ key }) => key));
    const without = waiting.filter((_, i) => !rows[i]);
    const records = await getUserCampaigns(
      without.map(({ key }) => key),
      userId,
    );
    const created = without.flatMap((campaign, i) => {
      const userCampaign = records[i];
      return userCampaign && !isContactDeleted(userCampaign) ? [{ campaign, userCampaign }] : [];
    });
    if (!created.length || getUserId() !== userId) return [];
    await setChats(
      created.map(({ campaign, userCampaign }) =>
        getChatDataFromCampaign(campaign, userCampaign, {
          key: campaign.key,
          status: CHAT_STATUS.LOADING,
          lastActivityAt: getLastActivity(campaign),
        }),
      ),
    );
    return created;
  });

interface Loaded {
  campaign: Partial<Campaign>;
  userCampaign: UserCampaign | undefined;
  status: ChatStatus;
  lastActivityAt?: Date;
}

/** Only campaigns of the user's own have one. The listing may have changed since it was loaded. */
const getListingFlag = async (userId: string, chatId: string, { contact, owner }: Partial<Campaign>) =>
  !contact && owner === userId ? !!(await fsLookingForPlayers.doc(chatId).get())?.enabled : undefined;

const getLoadedRow = async (
  userId: string,
  chatId: string,
  { campaign, userCampaign, status, lastActivityAt }: Loaded,
) => {
  const { removedType, campaign: copy } = userCampaign?.protected ?? {};
  // A device that was away hears no more of the campaign, and would go on showing the rights of a member.
  if (removedType && copy) await setCampaign(chatId, copy, CAMPAIGN_LOCAL_STATUS.DELETED);
  const hasLeft = removedType && status === CHAT_STATUS.READY;
  return getChatDataFromCampaign(loading.get(chatId) ?? campaign, userCampaign, {
    status: hasLeft ? CHAT_STATUS.LEFT_CHAT : status,
    lookingForPlayers: await getListingFlag(userId, chatId, campaign),
    ...(lastActivityAt && { lastActivityAt }),
  });
};

/** Chats that are ready within so many milliseconds go into the chat list together: each write draws it anew. */
const GATHERING = 100;
let gathered = new Map<string, Loaded>();
let storing: Promise<void> | undefined;

const storeRows = async (userId: string, chats: [string, Loaded][]) => {
  if (getUserId() !== userId) return;
  const ids = chats.map(([chatId]) => chatId);
  try {
    // The user may have left or archived some of them meanwhile.
    const records = await fsUserCampaigns(userId).getList(ids);
    const rows = await Promise.all(
      chats.map(async ([chatId, loaded], i) => {
        const userCampaign = records[i] ?? loaded.userCampaign;
        return [chatId, await getLoadedRow(userId, chatId, { ...loaded, userCampaign })] as const;
      }),
    );
    // A row that is gone stays so.
    await Promise.all(rows.map(([chatId, row]) => updateChat(chatId, row, true)));
  } catch (error) {
    internalError(error, `useCampaignsLoader storeRows ${ids.join()}`);
    throw error;
  }
};

const storeGathered = async (userId: string) => {
  await wait(GATHERING);
  const chats = [...gathered];
  gathered = new Map();
  storing = undefined;
  // Until it has succeeded the list shows them as loading.
  await persist(() => storeRows(userId, chats));
  for (const [chatId] of chats) markLoaded(chatId);
};

const storeLoaded = (userId: string, chatId: string, loaded: Loaded) => {
  gathered.set(chatId, loaded);
  storing ??= storeGathered(userId);
  return storing;
};

/**
 * Never fails: the chat list shows a chat that could not be loaded, and the loader tries again. `stored` ends when its
 * row tells how it went.
 */
export const loadInitialCampaignData = async (
  userId: string,
  chatId: string,
  campaign: Partial<Campaign>,
) => {
  if (loading.has(chatId)) return undefined;
  loading.set(chatId, undefined);
  const loaded: Loaded = { campaign, userCampaign: undefined, status: CHAT_STATUS.READY };
  try {
    const userCampaign = await getUserCampaign(chatId, userId);
    if (!userCampaign || isContactDeleted(userCampaign)) {
      await deleteChatRow(chatId);
      markLoaded(chatId);
      return undefined;
    }
    loaded.userCampaign = userCampaign;
    await updateChatStatus(chatId, CHAT_STATUS.LOADING);
    const isMember = !userCampaign.protected?.removedType;
    const readSeq = isMember ? await getChatSeq(chatId, userId, REMOTE_OPTIONS) : undefined;
    [, loaded.lastActivityAt] = await Promise.all([
      isMember ? loadForMember(userId, chatId, campaign, readSeq !== undefined) : undefined,
      loadInitialMessages(chatId, userId, userCampaign.protected?.initialSeq, readSeq),
    ]);
  } catch (error) {
    internalError(error, `useCampaignsLoader loadInitialCampaignData ${chatId}`);
    loaded.status = CHAT_STATUS.ERROR;
  }
  return { stored: storeLoaded(userId, chatId, loaded) };
};

/** A few at a time, in the order in which they are asked for. The next one does not wait for the row of the last. */
export const queueInitialLoad = async (task: () => Promise<{ stored: Promise<void> } | undefined>) => {
  await (await inLimit(task))?.stored;
};
