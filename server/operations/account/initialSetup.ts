import { FIELD_LIMITS } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { USERS, USERS_NOTIF, USERS_PRIVATE } from '../../../src/core/paths';
import { flag, optional, readArgs, text } from '../args';
import { type Operation, Refusal } from '../cloud';
import { saveAvatar } from '../pictures';
import { checkIsActive, createPublicCode, getUser } from '../users';
import { activate } from './activate';
import { avatarPath } from './updateUser';
import { claimUsername } from './usernames';

const refuse = (message: string): never => {
  throw new Refusal('failed-precondition', message);
};

/** Makes the profile of a new account. The app sends it again when a later step of the sign-up has failed. */
export const initialSetup: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const given = readArgs(args, {
    name: optional(text(FIELD_LIMITS.ALIAS)),
    username: optional(text(FIELD_LIMITS.USERNAME)),
    terms: optional(flag),
    version: optional(text(20)),
    locale: optional(text(20)),
    avatarUrl: value => value,
  });
  const { name, locale = 'en', version } = given;
  if (!given.terms) refuse(ERROR_CODES.ZUND_MUST_ACCEPT_TERMS);
  // The address is that of the account, whatever the arguments say.
  const account = await cloud.accounts.get(uid);
  if (!name || !given.username || !account?.email) return refuse(ERROR_CODES.ZUND_MISSING_FIELDS);
  const user = await getUser(cloud, uid);
  if (user && !checkIsActive(user)) refuse(ERROR_CODES.ZUND_NOT_ALLOWED);

  const username = await claimUsername(call, given.username);
  const avatarUrl = await saveAvatar(cloud, avatarPath(uid), given.avatarUrl, user?.avatarUrl);
  await cloud.realtime.update({
    [`${USERS}/${uid}/name`]: name,
    [`${USERS}/${uid}/avatarUrl`]: avatarUrl,
    [`${USERS_PRIVATE}/${uid}/username`]: username.toLowerCase(),
    [`${USERS_PRIVATE}/${uid}/usernameDisplay`]: username,
    [`${USERS_PRIVATE}/${uid}/locale`]: locale,
    [`${USERS_PRIVATE}/${uid}/version`]: version,
    ...(!user?.protected?.code && {
      [`${USERS}/${uid}/protected/code`]: createPublicCode(call),
      [`${USERS}/${uid}/protected/createdAt`]: call.now(),
      [`${USERS_NOTIF}/${uid}/notif/p`]: true,
    }),
  });
  if (account.emailVerified) await activate(call);
};
