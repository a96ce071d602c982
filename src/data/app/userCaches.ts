/** The public profiles that screens follow, one listen for each user. Private chats take over a changed name. */
import { catchInternalError } from '../../core/errors';
import { REF_CACHE_DATABASE_TIMEOUT_SECONDS } from '../../core/layout/defaults';
import { logger } from '../../core/logger';
import { getPrivateChatId } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { REMOTE_OPTIONS, type ReadOptions } from '../db/vocabulary';
import { RefCache, type StartListen } from '../local/refCache';
import type { RealtimeRef } from '../refs/types';
import { updateChatName } from './chatRows';
import { cloudRefCache } from './cloud';
import type { User } from './records';
import { fsChats } from './references';

/**
 * Does nothing without a private chat id, a name or a chat on this device. Comparing the names
 * first spares a write for each snapshot that changes something else in the profile.
 */
const renamePrivateChat = async ({ key, name }: User) => {
  const chatId = getPrivateChatId(getUserId(), key);
  if (!chatId || !name) return;
  const chat = await fsChats.doc(chatId).get();
  if (chat && chat.name !== name) await updateChatName(chatId, name);
};

const createStarter =
  (options: ReadOptions): StartListen<RealtimeRef> =>
  (ref, _extraRef, onValue, onError) =>
    ref.onSnapshot(
      options,
      value => {
        onValue(value);
        // The reader gets its value first and does not wait for the renaming, whose failure is
        // caught here and never reaches `onError`.
        if (value) renamePrivateChat(value as User).catch(catchInternalError('dbUser private chat'));
      },
      error => {
        logger.error(error, `listener dbUser: ${ref.path}`);
        onError(error);
      },
    );

/** Decided by the reference's own options. */
export const dbUsersListener = createStarter({});
/**
 * For profiles that must come from the server, such as the user's own in `useUser`.
 */
export const dbUsersRemoteListener = createStarter(REMOTE_OPTIONS);

const LIFE = REF_CACHE_DATABASE_TIMEOUT_SECONDS * 1000;

/**
 * Two caches, because the two listeners read the same reference with different options and must
 * not share a value.
 */
export const dbUsersRefCache = new RefCache(dbUsersListener, 'dbUsers', LIFE);
export const dbUsersRemoteRefCache = new RefCache(dbUsersRemoteListener, 'dbUsersRemote', LIFE);

/** For the logout, which ends the clients that these caches listen with. */
export const stopAllRefCaches = () => {
  // A further cache of this kind has to be stopped here too, or its listens would outlast the
  // logout.
  cloudRefCache.stopAll();
  dbUsersRefCache.stopAll();
  dbUsersRemoteRefCache.stopAll();
};
