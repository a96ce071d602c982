import { useMemo } from 'react';
import { ATJ_PENDING_STATUS } from '../../core/constants';
import { OP } from '../db/vocabulary';
import { deviceDb } from './databases';
import type { JoinRequest } from './records';
import { askedToJoin, fsAskingToJoin } from './references';

const pending = fsAskingToJoin.where('status', OP.IN, [...ATJ_PENDING_STATUS]);

/** The user's own requests that are open, or whose outcome they have not confirmed yet. */
export const usePendingAskingToJoin = () => deviceDb.useCollection<JoinRequest>(pending);

/** The open requests to join one of the user's own campaigns; none are counted for one that is not listed. */
export const useAllAskedToJoinCount = (campaignId: string | undefined, isListed: boolean | undefined) => {
  const requests = useMemo(
    () => !!isListed && !!campaignId && askedToJoin.where('campaignId', OP.EQUAL, campaignId),
    [campaignId, isListed],
  );
  return deviceDb.useCollectionCountLocal(requests);
};
