/*
 * Checks the form of a sign-up, claims the user name, writes public and private profile in one
 * update, and lets the user in if the address is already proven. The checks and the claim come
 * first, so a refused form leaves no half-made profile.
 */
import { FIELD_LIMITS } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { flag, optional, readArgs, text } from '../args';
import { type Operation, Refusal } from '../cloud';
import { notifNode, privateUserNode, userNode } from '../paths';
import { checkIsActive, getUser } from '../users';
import { activate } from './activate';
import { changeUserAvatar } from './avatar';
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
  });
  const { name, locale = 'en', version } = given;
  if (!given.terms) refuse(ERROR_CODES.ZUND_MUST_ACCEPT_TERMS);
  // The address is that of the account, whatever the arguments say.
  const account = await cloud.accounts.get(uid);
  // The `return` is for the type checker: a bare call of `refuse` would not tell it that the name
  // and the account are present below.
  if (!name || !given.username || !account?.email) return refuse(ERROR_CODES.ZUND_MISSING_FIELDS);
  const user = await getUser(cloud, uid);
  if (user && !checkIsActive(user)) refuse(ERROR_CODES.ZUND_NOT_ALLOWED);

  // The code of an existing profile is passed on, so a repeated form keeps it. The name that comes
  // back may be the one claimed before and not the one just sent.
  const { username, code } = await claimUsername(call, given.username, user?.protected?.code);
  // Code, time of creation and the notification switch are written only while the profile has no
  // code, so a repeated form does not reset them.
  await changeUserAvatar(call, args, avatar => ({
    [`${userNode(uid)}/name`]: name,
    ...avatar,
    [`${privateUserNode(uid)}/username`]: username.toLowerCase(),
    [`${privateUserNode(uid)}/usernameDisplay`]: username,
    [`${privateUserNode(uid)}/locale`]: locale,
    [`${privateUserNode(uid)}/version`]: version,
    ...(!user?.protected?.code && {
      [`${userNode(uid)}/protected/code`]: code,
      [`${userNode(uid)}/protected/createdAt`]: call.now(),
      [`${notifNode(uid)}/p`]: true,
    }),
  }));
  // Comes last, because the app lets the user in as soon as this is done.
  if (account.emailVerified) await activate(call);
};
