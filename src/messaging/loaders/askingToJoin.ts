import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { ATJ_STATUS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { ASKING_TO_JOIN } from '../../core/paths';
import { fsAskingToJoin } from '../../data/app';
import type { JoinRequest } from '../../data/app/records';
import { queryObj } from '../../data/db/queryObj';
import { CHANGE, OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import type { SyncedChange } from '../../data/refs/types';
import { deleteChat } from '../chats/deleteChat';
import { setChat } from '../chats/rows';

/** A request stands in the chat list until its sender has seen the outcome or has withdrawn it. */
const showRequest = async ({ id, type, data }: SyncedChange) => {
  const { campaignId, lfp, status, _savedAt }: JoinRequest = data;
  if (type === CHANGE.REMOVED || status === ATJ_STATUS.ACKED || status === ATJ_STATUS.CANCELED) {
    await deleteChat(id);
    return;
  }
  await setChat(id, {
    campaignId,
    type: CHAT_TYPES.ATJ,
    name: lfp?.name,
    status: CHAT_STATUS.READY,
    lastActivityAt: _savedAt instanceof Date ? _savedAt : undefined,
  });
};

/** The user's own requests to join a campaign. */
export const startAskingToJoinLoader = (userId: string): Release => {
  const open = queryObj(ASKING_TO_JOIN).where('userId', OP.EQUAL, userId).where('done', OP.EQUAL, false);
  const logFailure = catchInternalError('useAskingToJoinLoader');
  return fsAskingToJoin.onQuerySync(
    open,
    changes => void Promise.all(changes.map(showRequest)).catch(logFailure),
    logFailure,
  );
};
