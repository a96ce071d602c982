import isEqual from 'lodash/isEqual';
import { CHAT_TYPES } from '../../core/chatEnums';
import { getIsConnected } from '../../core/connectivity';
import { ATJ_STATUS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { ASKING_TO_JOIN } from '../../core/paths';
import { clearSyncData, LOADING_JOIN_REQUESTS, setSyncData, useSyncData } from '../../core/syncData';
import { askedToJoin, fsChats, fsLookingForPlayers, updateChat } from '../../data/app';
import { queryObj } from '../../data/db/queryObj';
import { OP, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';

/** Until the server has said who asks to join the user's campaigns: an empty list may only be one that has not come yet. */
export const useLoadingJoinRequests = () => useSyncData(LOADING_JOIN_REQUESTS, true)[0];
const sayLoaded = () => setSyncData(LOADING_JOIN_REQUESTS, false);

const logFailure = catchInternalError('useLookingForPlayersLoader');

export const updateChatLookingForPlayers = (chatId: string, lookingForPlayers: boolean) =>
  updateChat(chatId, { lookingForPlayers });

/** The user's listings, the open requests to join them, and the mark that their campaigns have in the chat list. */
export const startLookingForPlayersLoader = (userId: string): Release => {
  const getOwn = () => fsLookingForPlayers.where('owner', OP.EQUAL, userId);
  const getListed = () => getOwn().where('enabled', OP.EQUAL, true);
  let listed: string[] | undefined;
  let stopRequests: Release | undefined;

  const markChats = async (listedIds: string[]) => {
    const marked = await fsChats
      .where('type', OP.EQUAL, CHAT_TYPES.CAMPAIGN)
      .where('lookingForPlayers', OP.EQUAL, true)
      .get();
    // The listings may have changed again.
    if (listed !== listedIds) return;
    const unlisted = marked.map(({ key }) => key).filter(id => !listedIds.includes(id));
    await Promise.all([
      ...listedIds.map(id => updateChatLookingForPlayers(id, true)),
      ...unlisted.map(id => updateChatLookingForPlayers(id, false)),
    ]);
  };

  const followRequests = () =>
    askedToJoin.onQuerySync(
      queryObj(ASKING_TO_JOIN).where('ownerId', OP.EQUAL, userId).where('status', OP.EQUAL, ATJ_STATUS.ASKED),
      sayLoaded,
      logFailure,
    );

  /** Nobody can ask to join where nothing is listed. A load that failed for want of a network ends, too. */
  const onOwnLoaded = async () => {
    if (getIsConnected() && !(await getListed().localCount())) sayLoaded();
  };

  const onListed = (ids: string[]) => {
    if (isEqual(listed, ids)) return;
    listed = ids;
    stopRequests?.();
    stopRequests = ids.length ? followRequests() : undefined;
    markChats(ids).catch(logFailure);
  };

  const stops = [
    getOwn().onLoad(REMOTE_OPTIONS, () => void onOwnLoaded().catch(logFailure), logFailure),
    getListed().onSnapshot(listings => onListed(listings.map(({ key }) => key).sort()), logFailure),
  ];
  return () => {
    listed = undefined;
    for (const stop of stops) stop();
    stopRequests?.();
    clearSyncData(LOADING_JOIN_REQUESTS);
  };
};
