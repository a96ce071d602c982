import isEqual from 'lodash/isEqual';
import { CHAT_TYPES } from '../../core/chatEnums';
import { ATJ_STATUS } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { ASKING_TO_JOIN } from '../../core/paths';
import { askedToJoin, fsChats, fsLookingForPlayers, updateChat } from '../../data/app';
import { queryObj } from '../../data/db/queryObj';
import { OP, REMOTE_OPTIONS } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';

const logFailure = catchInternalError('useLookingForPlayersLoader');

export const updateChatLookingForPlayers = (chatId: string, lookingForPlayers: boolean) =>
  updateChat(chatId, { lookingForPlayers });

/** The user's listings, the open requests to join them, and the mark that their campaigns have in the chat list. */
export const startLookingForPlayersLoader = (userId: string): Release => {
  const getOwn = () => fsLookingForPlayers.where('owner', OP.EQUAL, userId);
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
      undefined,
      logFailure,
    );

  const onListed = (ids: string[]) => {
    if (isEqual(listed, ids)) return;
    listed = ids;
    stopRequests?.();
    stopRequests = ids.length ? followRequests() : undefined;
    markChats(ids).catch(logFailure);
  };

  const stops = [
    getOwn().onLoad(REMOTE_OPTIONS, () => undefined, logFailure),
    getOwn()
      .where('enabled', OP.EQUAL, true)
      .onSnapshot(listings => onListed(listings.map(({ key }) => key).sort()), logFailure),
  ];
  return () => {
    listed = undefined;
    for (const stop of stops) stop();
    stopRequests?.();
  };
};
