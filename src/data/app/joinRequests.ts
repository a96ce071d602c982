import { useMemo } from 'react';
import { ATJ_PENDING_STATUS } from '../../core/constants';
import { OP } from '../db/vocabulary';
import { deviceDb } from './databases';
import type { JoinRequest } from './records';
import { askedToJoin, fsAskingToJoin } from './references';

const pending = fsAskingToJoin.where('status', OP.IN, [...ATJ_PENDING_STATUS]);

/** The user's own requests that are open, or whose outcome they have not confirmed yet. */
export const usePendingAskingToJoin = () => deviceDb.useCollection<JoinRequest>(pending);

/** The user's own request to join a listed campaign, until it may be made anew. */
export const useAskingToJoinByLfpId = (lfpId: string | undefined) => {
  const requests = useMemo(() => lfpId && fsAskingToJoin.where('campaignId', OP.EQUAL, lfpId), [lfpId]);
  const [found, meta] = deviceDb.useCollection<JoinRequest>(requests);
  return [found?.[0], meta] as const;
};

const useRequestsTo = (campaignId: string | undefined, isEnabled: boolean | undefined) =>
  useMemo(
    () => !!isEnabled && !!campaignId && askedToJoin.where('campaignId', OP.EQUAL, campaignId),
    [campaignId, isEnabled],
  );

/** The open requests to join one of the user's own campaigns. */
export const useAllAskedToJoin = (campaignId: string | undefined, isEnabled: boolean | undefined) =>
  deviceDb.useCollection<JoinRequest>(useRequestsTo(campaignId, isEnabled));

/** None are counted for a campaign that is not listed. */
export const useAllAskedToJoinCount = (campaignId: string | undefined, isListed: boolean | undefined) =>
  deviceDb.useCollectionCountLocal(useRequestsTo(campaignId, isListed));

/** An open request to join one of the user's own campaigns. */
export const useAskedToJoin = (atjId: string | undefined) => deviceDb.useDoc<JoinRequest>(askedToJoin, atjId);
