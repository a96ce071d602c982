/** Keeps the characters, sheet template and read position of each chat live in which something has happened lately. */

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

const ignore = () => undefined;
const report = catchInternalError('useCampaignsActiveLoader');

const follow = (chatId: string, userId: string): Release => {
  const releases = [
    ...(checkPrivateChat(chatId)
      ? []
      : [
          fsCampaignsCharacters(chatId).onLoad(ignore, report),
          fsCampaignsSheetTemplates(chatId).onLoad(ignore, report),
        ]),
    chatLastSeqListener(chatId, userId, REMOTE_OPTIONS, seq => void markReceivedMessagesAsRead(chatId, seq)),
  ];
  return () => {
    for (const release of releases) release();
  };
};

/** When something last happened, by chat id. */
type Times = ReadonlyMap<string, unknown>;
const toTimes = (rows: DocRecord[], field: string): Times => new Map(rows.map(row => [row.key, row[field]]));

export const startCampaignsActiveLoader = (userId: string): Release => {
  const followed = new Map<string, Release>();
  // Fixed, so that no chat falls out while the loader runs.
  const since = getSyncTimestamp().getTime() - CAMPAIGN_ACTIVE_CHECK_HOURS * HOUR;
  let campaigns: Times = new Map();
  let chats: Times = new Map();

  /** The campaign knows what this device has seen live, the chat's row also what was there before. */
  const isActive = (id: string) =>
    Math.max(Number(campaigns.get(id) ?? 0), Number(chats.get(id) ?? 0)) >= since;

  const reconcile = () => {
    for (const id of campaigns.keys()) {
      if (chats.has(id) && !followed.has(id) && isActive(id)) followed.set(id, follow(id, userId));
    }
    for (const [id, release] of followed) {
      if (campaigns.has(id)) continue;
      release();
      followed.delete(id);
    }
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
  ];
  return () => {
    for (const release of [...releases, ...followed.values()]) release();
    followed.clear();
  };
};
