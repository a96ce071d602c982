/** Keeps the characters, sheet template and read position of each chat live in which something has happened lately. */

import sortBy from 'lodash/sortBy';
import { CHAT_STATUS } from '../../core/chatEnums';
import { getSyncTimestamp } from '../../core/clock';
import { CAMPAIGN_ACTIVE_CHECK_HOURS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { checkPrivateChat } from '../../core/privateChat';
import { HOUR } from '../../core/time';
import { fsCampaigns, fsChats } from '../../data/app';
import { OP, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import type { DocRecord } from '../../data/refs/types';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import { chatLastSeqListener, markReceivedMessagesAsRead } from '../messages/readPositions';
import { messagingSettings } from '../settings';

const ignore = () => undefined;
const report = catchInternalError('useCampaignsActiveLoader');

const followSheets = (campaignId: string): Release => {
  const releases = [
    fsCampaignsCharacters(campaignId).onLoad(ignore, report),
    fsCampaignsSheetTemplates(campaignId).onLoad(ignore, report),
  ];
  return () => {
    for (const release of releases) release();
  };
};

/** Listens to exactly the chats that it was last given. */
const createFollowed = (follow: (chatId: string) => Release) => {
  const followed = new Map<string, Release>();
  return (chatIds: readonly string[]) => {
    const wanted = new Set(chatIds);
    for (const [id, release] of followed) {
      if (wanted.has(id)) continue;
      release();
      followed.delete(id);
    }
    for (const id of wanted) if (!followed.has(id)) followed.set(id, follow(id));
  };
};

/** When something last happened, by chat id. */
type Times = ReadonlyMap<string, unknown>;
const toTimes = (rows: DocRecord[], field: string): Times => new Map(rows.map(row => [row.key, row[field]]));

export const startCampaignsActiveLoader = (userId: string): Release => {
  /** Those that the user has read, on whichever device: see `loadSheets`. */
  const opened = new Set<string>();
  const followReadPosition = (id: string) =>
    chatLastSeqListener(id, userId, REMOTE_OPTIONS, seq => {
      void markReceivedMessagesAsRead(id, seq);
      if (seq === undefined || opened.has(id)) return;
      opened.add(id);
      reconcile();
    });
  const setReadPositions = createFollowed(followReadPosition);
  const setSheets = createFollowed(followSheets);
  // Fixed, so that no chat falls out while the loader runs.
  const since = getSyncTimestamp().getTime() - CAMPAIGN_ACTIVE_CHECK_HOURS * HOUR;
  let campaigns: Times = new Map();
  let chats: Times = new Map();
  /** In the order in which they have become so; one that is being changed stays. */
  let active: string[] = [];
  /** Over for the user lately: what was said until then is read on one device for all. */
  let left: string[] = [];

  /** The campaign knows what this device has seen live, the chat's row also what was there before. */
  const timeOf = (id: string) => Math.max(Number(campaigns.get(id) ?? 0), Number(chats.get(id) ?? 0));

  const reconcile = () => {
    const known = new Set(active);
    active = [...campaigns.keys()].filter(id => known.has(id) || (chats.has(id) && timeOf(id) >= since));
    setReadPositions([...active, ...left]);
    // With each answer of the server the cloud client goes through all of its live queries.
    const liveliest = sortBy(active, id => -timeOf(id)).filter(id => !checkPrivateChat(id));
    setSheets(liveliest.slice(0, messagingSettings.liveSheets).filter(id => opened.has(id)));
  };

  const releases = [
    fsCampaigns.where('localStatus', OP.EQUAL, CAMPAIGN_LOCAL_STATUS.ACTIVE).onSnapshot(rows => {
      campaigns = toTimes(rows, 'lastActiveAt');
      reconcile();
    }, report),
    fsChats.where('status', OP.EQUAL, CHAT_STATUS.READY).onSnapshot(rows => {
      chats = toTimes(rows, 'lastActivityAt');
      reconcile();
    }, report),
    fsChats
      .where('status', OP.EQUAL, CHAT_STATUS.LEFT_CHAT)
      .where('lastActivityAt', OP.GREATER_THAN, new Date(since))
      .onSnapshot(rows => {
        left = rows.map(({ key }) => key);
        reconcile();
      }, report),
  ];
  return () => {
    for (const release of releases) release();
    setReadPositions([]);
    setSheets([]);
  };
};
