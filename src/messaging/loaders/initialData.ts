/** What a chat needs on this device before it can be opened: its row, its people or characters, its newest messages. */
import maxBy from 'lodash/maxBy';
import pLimit from 'p-limit';
import { CHAT_STATUS, CHAT_TYPES, type ChatStatus } from '../../core/chatEnums';
import { LOAD_MSGS_BATCH } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS, USER_CAMPAIGN_STATUS } from '../../core/fields';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { dbUsers, fsChats, fsLookingForPlayers, updateChat, updateChatName } from '../../data/app';
import type { Campaign, Chat, Listing, UserCampaign } from '../../data/app/records';
import { DIRECTION, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { DocRecord } from '../../data/refs/types';
import { setCampaign } from '../chats/campaigns';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import { setChat, updateChatLastActivity, updateChatStatus } from '../chats/rows';
import { getUserCampaign } from '../chats/userCampaigns';
import { downloadMessages, downloadNewMessages, getServerLastMessage } from '../messages/download';
import { getChatSeq } from '../messages/readPositions';
import { messagingSettings } from '../settings';
import { createTurns } from '../turns';

const inLimit = pLimit(messagingSettings.parallelLoads);
const inTurn = createTurns();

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

/** Gives a campaign its row in the chat list, unless it has one or the user has no record of it. */
export const createChatRow = (userId: string, campaign: Campaign): Promise<NewChat | undefined> =>
  inTurn(campaign.key, async () => {
    const chatId = campaign.key;
    if (loading.has(chatId)) {
      loading.set(chatId, campaign);
      return undefined;
    }
    const [row, userCampaign] = await Promise.all([
      fsChats.doc(chatId).get(),
      getUserCampaign(chatId, userId),
    ]);
    if (row || !userCampaign || isContactDeleted(userCampaign) || getUserId() !== userId) return undefined;
    const lastActivityAt = campaign.lastActiveAt ?? campaign._savedAt;
    const extra = { status: CHAT_STATUS.LOADING, lastActivityAt };
    await setChat(chatId, getChatDataFromCampaign(campaign, userCampaign, extra));
    return { campaign, userCampaign };
  });

const loadCharacters = (chatId: string) => fsCampaignsCharacters(chatId).get(REMOTE_OPTIONS);
const loadSheetTemplates = (chatId: string) => fsCampaignsSheetTemplates(chatId).get(REMOTE_OPTIONS);
const loadLFP = (chatId: string): Promise<Listing | undefined> =>
  fsLookingForPlayers.doc(chatId).get(REMOTE_OPTIONS);
const loadMemberSeq = (chatId: string, userId: string) => getChatSeq(chatId, userId, REMOTE_OPTIONS);

const loadPrivateChatUser = async (chatId: string, userId: string) => {
  const contactId = contactIdFromPrivateChatId(userId, chatId);
  const user = contactId && (await dbUsers.child(contactId).get(REMOTE_OPTIONS));
  if (user && user.name) await updateChatName(chatId, user.name);
};

/**
 * The messages around the point up to which the user has read: a page before it, and everything after it. `firstSeq` is
 * the first one of the user's stay.
 */
export const loadInitialMessages = async (chatId: string, userId: string, firstSeq = 0, isMember = true) => {
  const readSeq = isMember ? await loadMemberSeq(chatId, userId) : undefined;
  const start = readSeq ?? (await getServerLastMessage(chatId, userId))?.seq ?? firstSeq;
  const anchor = Math.max(Number(start), firstSeq);
  const messages: DocRecord[] = (
    await Promise.all([
      downloadMessages(chatId, userId, anchor, DIRECTION.DESCENDING, LOAD_MSGS_BATCH),
      downloadNewMessages(chatId, userId, anchor),
    ])
  ).flat();
  const newest = maxBy(
    messages.filter(({ system }) => !system),
    'sTime',
  );
  if (newest?.sTime instanceof Date) await updateChatLastActivity(chatId, newest.sTime, true);
};

/** Gives the chat's listing flag, which only campaigns of the user's own have. */
const loadForMember = async (userId: string, chatId: string, { contact, owner }: Partial<Campaign>) => {
  if (contact) {
    await loadPrivateChatUser(chatId, userId);
    return undefined;
  }
  const isOwner = owner === userId;
  const [listing] = await Promise.all([
    isOwner ? loadLFP(chatId) : undefined,
    loadCharacters(chatId),
    loadSheetTemplates(chatId),
  ]);
  return isOwner ? !!listing?.enabled : undefined;
};

/** Never fails: the chat list shows a chat that could not be loaded, and the loader tries again. */
export const loadInitialCampaignData = async (
  userId: string,
  chatId: string,
  campaign: Partial<Campaign>,
) => {
  if (loading.has(chatId)) return;
  loading.set(chatId, undefined);
  let userCampaign: UserCampaign | undefined;
  let status: ChatStatus = CHAT_STATUS.READY;
  let lookingForPlayers: boolean | undefined;
  try {
    userCampaign = await getUserCampaign(chatId, userId);
    if (!userCampaign || isContactDeleted(userCampaign)) {
      await fsChats.delete(chatId);
      return;
    }
    await updateChatStatus(chatId, CHAT_STATUS.LOADING);
    const isMember = !userCampaign.protected?.removedType;
    [lookingForPlayers] = await Promise.all([
      isMember ? loadForMember(userId, chatId, campaign) : undefined,
      loadInitialMessages(chatId, userId, userCampaign.protected?.initialSeq, isMember),
    ]);
    // The user may have left meanwhile.
    userCampaign = (await getUserCampaign(chatId, userId)) ?? userCampaign;
    const { removedType, campaign: copy } = userCampaign.protected ?? {};
    if (removedType) status = CHAT_STATUS.LEFT_CHAT;
    // A device that was away hears no more of the campaign, and would go on showing the rights of a member.
    if (removedType && copy) await setCampaign(chatId, copy, CAMPAIGN_LOCAL_STATUS.DELETED);
  } catch (error) {
    unknownError(error, `useCampaignsLoader loadInitialCampaignData ${chatId}`);
    status = CHAT_STATUS.ERROR;
  } finally {
    const newest = loading.get(chatId) ?? campaign;
    markLoaded(chatId);
    // A row that is gone stays so.
    await updateChat(
      chatId,
      getChatDataFromCampaign(newest, userCampaign, { status, lookingForPlayers }),
    ).catch((error: unknown) => unknownError(error, `useCampaignsLoader loadInitialCampaignData ${chatId}`));
  }
};

/** A few at a time, in the order in which they are asked for. */
export const queueInitialLoad = (task: () => Promise<void>) => inLimit(task);
