import { catchInternalError } from '../../core/errors';
import { fsUserContacts } from '../../data/app';
import type { Release } from '../../data/local/types';

/** Whom the user has blocked, and who has blocked the user. */
export const startContactsLoader = (userId: string, onLoaded: () => void): Release =>
  fsUserContacts(userId).onLoad(onLoaded, catchInternalError('useUserContactsLoader'));
