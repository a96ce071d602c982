/** What the records of users say. A missing record counts as one without anything set. */

import { getSyncTimestamp } from '../../core/clock';
import { ZUND_BOT_USER_ID, ZUND_BOT_USER_NAME } from '../../core/constants';
import { HOUR } from '../../core/time';
import type { Contact, Presence, User, UserPrivate } from './records';

/** Who lost the connection without a word stays online on the server. */
const ONLINE_LIMIT = 6 * HOUR;

type Maybe<T> = T | null | undefined;

export const checkIsDedaVuv = (userId: Maybe<string>) => userId === ZUND_BOT_USER_ID;

export const getUserName = (userId: Maybe<string>, user: Maybe<Pick<User, 'name'>>) =>
  checkIsDedaVuv(userId) ? ZUND_BOT_USER_NAME : user?.name || '???';

export const getUserAvailabilityStatuses = (user: Maybe<Pick<User, 'deleted' | 'protected'>>) => {
  const isBanned = !!user?.protected?.banned;
  const isDeleted = !!user?.deleted;
  return { isBanned, isDeleted, isActive: !isBanned && !isDeleted };
};

export const checkUserIsActive = (user: Maybe<Pick<User, 'deleted' | 'protected'>>) =>
  getUserAvailabilityStatuses(user).isActive;

export const checkUserPrivateIsTranslator = (userPrivate: Maybe<Pick<UserPrivate, 'protected'>>) =>
  !!userPrivate?.protected?.translator;

export const checkUserIsOnline = (status: Maybe<Pick<Presence, 'o' | 'lo'>>) => {
  if (!status?.o) return false;
  return !status.lo || status.lo > getSyncTimestamp().getTime() - ONLINE_LIMIT;
};

/** The local copy keeps the flags as texts. */
const isSet = (flag: unknown) => !!flag && flag !== 'false';

export const getContactBlockedData = (contact: Maybe<Pick<Contact, 'protected'>>) => {
  const blocked = isSet(contact?.protected?.blocked);
  const blockedMe = isSet(contact?.protected?.blockedMe);
  return { blocked, blockedMe, anyBlock: blocked || blockedMe };
};
