import { FIELD_LIMITS, PRIVACY_PRIVATE_MESSAGES } from '../../../src/core/constants';
import { USERS } from '../../../src/core/paths';
import { oneOf, optional, readArgs, refuseArgument, text } from '../args';
import type { Operation } from '../cloud';
import { saveAvatar } from '../pictures';
import { getUser } from '../users';

export const avatarPath = (uid: string) => `avatars/${USERS}/${uid}.jpg`;

/** Either the name together with the picture, or who may write private messages. */
export const updateUser: Operation = async ({ cloud, uid }, args) => {
  const { name, avatarUrl, privateMessages } = readArgs(args, {
    name: optional(text(FIELD_LIMITS.ALIAS)),
    avatarUrl: value => value,
    privateMessages: optional(oneOf(PRIVACY_PRIVATE_MESSAGES)),
  });
  if (privateMessages) {
    await cloud.realtime.update({ [`${USERS}/${uid}/privacy/privateMessages`]: privateMessages });
    return;
  }
  if (!name) return refuseArgument('The name is missing.');
  const stored = (await getUser(cloud, uid))?.avatarUrl;
  await cloud.realtime.update({
    [`${USERS}/${uid}/name`]: name,
    [`${USERS}/${uid}/avatarUrl`]: await saveAvatar(cloud, avatarPath(uid), avatarUrl, stored),
  });
};
