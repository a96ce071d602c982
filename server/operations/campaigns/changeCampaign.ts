import { ERROR_CODES } from '../../../src/core/errorCodes';
import type { Action } from '../../../src/messaging/permissions/actions';
import { getCampaignPermissions } from '../../../src/messaging/permissions/campaigns';
import { type Call, type Reader, Refusal, type Transaction } from '../cloud';
import { followCampaign } from '../listings/followCampaign';
import type { Chat } from '../messages/chats';
import { openMessages } from '../messages/numbering';
import { type SystemMessage, writeSystemMessage } from '../messages/systemMessage';
import { countUnread } from '../messages/unread';
import { campaignPath } from '../paths';

/** A campaign as it is stored. */
export interface StoredCampaign extends Chat {
  description?: string | null;
  avatarUrl?: string | null;
  pinned?: string | null;
  macros?: Record<string, unknown> | null;
  inviteId?: string | null;
  protected?: { tutorial?: string | null; code?: string; copyFrom?: unknown };
}

export const getCampaign = async (reader: Reader, campaignId: string) =>
  (await reader.get(campaignPath(campaignId))) as StoredCampaign | undefined;

/** Refuses who lacks one of the rights. Strangers learn nothing, not even whether the campaign exists. */
export type Check = (campaign: StoredCampaign | undefined, uid: string) => void;
export const needs =
  (...actions: Action[]): Check =>
  (campaign, uid) => {
    const permissions = getCampaignPermissions(campaign, uid);
    if (!actions.every(action => permissions[action])) {
      throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
    }
  };

export interface Change {
  campaign: StoredCampaign;
  transaction: Transaction;
  /** Tells the members, or those in `to`, what the caller has done. Gives the message's number. */
  report: (message: Omit<SystemMessage, 'player' | 'to'> & { to?: string[] }) => number;
}

/**
 * Changes a campaign in one commit with its listing and the messages that tell of it. `change` reads everything before it writes, and
 * may run several times.
 */
export const changeCampaign = async <T>(
  call: Call,
  campaignId: string,
  check: Check,
  change: (change: Change) => Promise<T>,
): Promise<T> => {
  const { result, reported } = await call.cloud.transaction(async transaction => {
    const stored = await getCampaign(transaction, campaignId);
    check(stored, call.uid);
    const campaign = stored ?? { membersArray: [] };
    const messages = await openMessages(transaction, campaignId);
    const listing = await followCampaign(transaction, campaignId, campaign);
    const reported: string[][] = [];
    const report: Change['report'] = ({ to = campaign.membersArray, ...message }) => {
      reported.push(to);
      return writeSystemMessage(call, messages, { ...message, to: [...to], player: call.uid });
    };
    const result = await change({ campaign, transaction: listing.transaction, report });
    listing.finish();
    return { result, reported };
  });
  await tell(async () => {
    for (const to of reported) await countUnread(call, campaignId, to);
  });
  return result;
};

/** What follows a change that is already stored: its failure must not make the app say that nothing was done. */
export const tell = async (work: () => Promise<unknown>) => {
  try {
    await work();
  } catch (error) {
    console.error('A change of a campaign was not announced:', error);
  }
};
