import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { ATJ_STATUS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { ASKING_TO_JOIN } from '../../core/paths';
import { createQueue } from '../../core/queue';
import { fsAskingToJoin, fsChats, setChat, updateChat } from '../../data/app';
import type { JoinRequest } from '../../data/app/records';
import { queryObj } from '../../data/db/queryObj';
import { OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import { deleteChat } from '../chats/deleteChat';

const checkIsClosed = ({ status }: JoinRequest) =>
  status === ATJ_STATUS.ACKED || status === ATJ_STATUS.CANCELED;

const toChat = ({ campaignId, lfp, _savedAt }: JoinRequest) => ({
  campaignId,
  type: CHAT_TYPES.ATJ,
  name: lfp?.name,
  status: CHAT_STATUS.READY,
  lastActivityAt: _savedAt instanceof Date ? _savedAt : undefined,
});

/**
 * A request stands in the chat list until its sender has seen the outcome or has withdrawn it. The list follows all
 * requests of this device, not each change: the app may have ended between the two.
 */
const showRequests = async (requests: JoinRequest[]) => {
  const shown = new Map(requests.filter(request => !checkIsClosed(request)).map(each => [each.key, each]));
  const rows = await fsChats.where('type', OP.EQUAL, CHAT_TYPES.ATJ).get();
  const known = new Set(rows.map(({ key }) => key));
  await Promise.all([
    ...rows.filter(({ key }) => !shown.has(key)).map(({ key }) => deleteChat(key)),
    ...Array.from(shown, ([id, request]) => (known.has(id) ? updateChat : setChat)(id, toChat(request))),
  ]);
};

/** The user's own requests to join a campaign. */
export const startAskingToJoinLoader = (userId: string): Release => {
  const open = queryObj(ASKING_TO_JOIN).where('userId', OP.EQUAL, userId).where('done', OP.EQUAL, false);
  const logFailure = catchInternalError('useAskingToJoinLoader');
  const inTurn = createQueue();
  let isStopped = false;
  const releases = [
    fsAskingToJoin.onQuerySync(open, undefined, logFailure),
    fsAskingToJoin.onSnapshot(
      requests => void inTurn(async () => !isStopped && showRequests(requests)).catch(logFailure),
      logFailure,
    ),
  ];
  return () => {
    isStopped = true;
    for (const release of releases) release();
  };
};
