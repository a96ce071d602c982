import { useEffect } from 'react';
import { logEvent } from '../../core/analytics';
import { callableLfpAckAskToJoin } from '../../core/callables';
import { ATJ_STATUS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { useAskingToJoinByLfpId } from '../../data/app';

/** Who enters a campaign that has accepted them has seen the answer to their request. */
export const useJoined = (campaignId: string) => {
  const [request] = useAskingToJoinByLfpId(campaignId);
  const atjId = request?.status === ATJ_STATUS.ACCEPTED ? request.key : undefined;
  useEffect(() => {
    if (!atjId) return;
    callableLfpAckAskToJoin({ atjId })
      .then(() => logEvent('ASK_TO_JOIN_ACKED'))
      .catch(catchInternalError('useJoined'));
  }, [atjId]);
};
