/*
 * Turns the searched text into a user id, and gives that user's profile with the id as `key`.
 * Nobody found, a profile that is not active and a block all give the same null, so the caller
 * cannot tell them apart.
 */
import { optional, readArgs, text } from '../args';
import type { Operation } from '../cloud';
import { checkIsActive, checkIsBlocked, getUser } from '../users';
import { findUserId } from './usernames';

/** Gives the public profile, or nothing for those who cannot be invited. */
export const findByUsername: Operation = async ({ cloud, uid }, args) => {
  const { username = '' } = readArgs(args, { username: optional(text(100)) });
  const userId = await findUserId(cloud, username);
  const user = userId ? await getUser(cloud, userId) : undefined;
  if (!userId || !checkIsActive(user) || (await checkIsBlocked(cloud, uid, userId))) return null;
  return { ...user, key: userId };
};
