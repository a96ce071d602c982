/** Follows the campaigns and private chats that list the user as a member, and loads those that are new here. */
import orderBy from 'lodash/orderBy';
import { logEvent } from '../../core/analytics';
import { CHAT_STATUS, type ChatStatus } from '../../core/chatEnums';
import { catchInternalError, internalError, unknownError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { checkPrivateChat } from '../../core/privateChat';
import { deleteChatRow, fsCampaigns, fsChats } from '../../data/app';
import type { Campaign, Chat } from '../../data/app/records';
import { queryObj } from '../../data/db/queryObj';
import { CHANGE, META_FIELDS, OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import type { OnDelivery } from '../../data/refs/confirmed';
import { getLastSavedAt } from '../../data/refs/patches';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import type { DocRecord } from '../../data/refs/types';
import { getCampaign, setCampaigns } from '../chats/campaigns';
import {
  createChatRows,
  getLastActivity,
  loadInitialCampaignData,
  type NewChat,
  queueInitialLoad,
} from './initialData';
import { createMarker } from './marker';
import { startRetries } from './retries';

const { ACTIVE, DELETED } = CAMPAIGN_LOCAL_STATUS;
const { LOADING, ERROR } = CHAT_STATUS;

const marker = createMarker(CAMPAIGNS);

/** After the newest that this device has followed; deleted ones are among the later ones. */
export const getQuery = (userId: string, savedAfter?: Date) => {
  const own = queryObj(CAMPAIGNS).where('membersArray', OP.ARRAY_CONTAINS, userId);
  return savedAfter
    ? own.where(META_FIELDS.SAVED_AT, OP.GREATER_THAN, savedAfter)
    : own.where(META_FIELDS.DELETED, OP.EQUAL, false);
};

const getActive = () => fsCampaigns.where('localStatus', OP.EQUAL, ACTIVE);

interface Listeners {
  /** The first delivery has its rows in the chat list. */
  onLoaded: () => void;
  /** All that the first delivery brought is loaded, or has failed. */
  onComplete: () => void;
}

export const startCampaignsLoader = (userId: string, { onLoaded, onComplete }: Listeners): Release => {
  let isStopped = false;
  let isFirst = true;
  let release: Release | undefined;
  let stopRetries: Release | undefined;
  let savedAfter: Date | undefined;

  const load = (chatId: string, campaign: Campaign) =>
    queueInitialLoad(async () => (isStopped ? undefined : loadInitialCampaignData(userId, chatId, campaign)));

  const loadNew = async (chats: NewChat[]) => {
    // Those without a status of their own first, the archived ones last; each group from the newest on.
    const order = [
      ({ userCampaign }: NewChat) => userCampaign.userStatus,
      // As their rows stand in the list: what is in sight comes first.
      ({ campaign }: NewChat) => getLastActivity(campaign),
    ];
    await Promise.all(
      orderBy(chats, order, ['desc', 'desc']).map(({ campaign }) => load(campaign.key, campaign)),
    );
  };

  /** Loads that were not finished, and campaigns that were left without a row. */
  const resume = async (unfinishedStatuses: readonly ChatStatus[]) => {
    const [rows, active] = await Promise.all([fsChats.get(), getActive().get()]);
    const known = new Set(rows.map(({ key }) => key));
    const isUnfinished = (row: DocRecord | undefined) =>
      unfinishedStatuses.includes((row as Chat | undefined)?.status as ChatStatus);
    const without = active.filter(({ key }) => !known.has(key));
    await Promise.all([
      ...rows.filter(isUnfinished).map(({ key }) =>
        queueInitialLoad(async () => {
          // It may have been loaded while it stood in the queue.
          if (isStopped || !isUnfinished(await fsChats.doc(key).get())) return undefined;
          // A private chat that comes back after its deletion has to fetch its own.
          const campaign = (await getCampaign(key)) ?? (checkPrivateChat(key) && { contact: true });
          if (campaign) return loadInitialCampaignData(userId, key, campaign);
          await deleteChatRow(key);
          return undefined;
        }),
      ),
      createChatRows(userId, without).then(loadNew),
    ]);
  };

  const moveMarker = async (savedAt: Date | undefined) => {
    if (isStopped || !savedAt || (savedAfter && savedAt <= savedAfter)) return;
    await marker.set(savedAt);
    savedAfter = savedAt;
  };

  const deliver: OnDelivery = async ({ docs, changes }) => {
    if (isStopped) return;
    const arrived = changes.map(({ type, data }) => ({
      campaign: data as Campaign,
      localStatus: type === CHANGE.REMOVED || data._deleted ? DELETED : ACTIVE,
    }));
    const wasFirst = isFirst;
    isFirst = false;
    let created: NewChat[] = [];
    try {
      await setCampaigns(arrived);
      const active = arrived.filter(({ localStatus }) => localStatus === ACTIVE);
      created = await createChatRows(
        userId,
        active.map(({ campaign }) => campaign),
      );
      await moveMarker(getLastSavedAt(docs));
    } catch (error) {
      internalError(error, 'useCampaignsLoader');
      // What the delivery held comes again with the next one.
      throw error;
    } finally {
      for (const { campaign } of created) {
        if (!wasFirst && campaign.owner !== userId && !campaign.contact) logEvent('JOINED_CAMPAIGN');
      }
      if (wasFirst) onLoaded();
      loadNew(created)
        .catch(catchInternalError('useCampaignsLoader'))
        .finally(() => wasFirst && onComplete());
    }
  };

  const start = async () => {
    savedAfter = await marker.get();
    if (isStopped) return;
    const report = catchInternalError('useCampaignsLoader resume');
    resume([LOADING, ERROR]).catch(report);
    // From here on, what is loading is being loaded by this run.
    stopRetries = startRetries(() => resume([ERROR]), report);
    release = remoteAdapter.onQuerySnapshot(getQuery(userId, savedAfter), deliver, error =>
      unknownError(error, `useCampaignsLoader onSnapshot ${String(savedAfter)}`),
    );
  };
  start().catch(catchInternalError('useCampaignsLoader'));

  return () => {
    isStopped = true;
    stopRetries?.();
    release?.();
  };
};
