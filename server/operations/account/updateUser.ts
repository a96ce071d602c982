/*
 * Changes one of two things in a call, the privacy setting or the name with the picture.
 */
import { FIELD_LIMITS, PRIVACY_PRIVATE_MESSAGES } from '../../../src/core/constants';
import { oneOf, optional, readArgs, refuseArgument, text } from '../args';
import type { Operation } from '../cloud';
import { userNode } from '../paths';
import { followSupporter } from '../standing';
import { changeUserAvatar } from './avatar';

/** Either the name together with the picture, or who may write private messages. */
export const updateUser: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { name, privateMessages } = readArgs(args, {
    name: optional(text(FIELD_LIMITS.ALIAS)),
    privateMessages: optional(oneOf(PRIVACY_PRIVATE_MESSAGES)),
  });
  // This goes first and ends the call: a name sent along is ignored.
  if (privateMessages) {
    await cloud.realtime.update({ [`${userNode(uid)}/privacy/privateMessages`]: privateMessages });
    return;
  }
  // A name of nothing but blanks ends here too, as `text` trims it to an empty one.
  if (!name) return refuseArgument('The name is missing.');
  await changeUserAvatar(call, args, avatar => ({ [`${userNode(uid)}/name`]: name, ...avatar }));
  await followSupporter(cloud, uid);
};
