import type { Call, Data } from '../cloud';
import { userNode } from '../paths';
import { changeAvatar, readAvatar } from '../pictures/avatars';
import { userPictures } from '../pictures/files';
import { getUser } from '../users';

/** Writes what `change` gives for the profile, with the picture that the arguments of the call bring. */
export const changeUserAvatar = async (call: Call, args: Data, change: (avatar: Data) => Data) => {
  const { cloud, uid } = call;
  const avatar = {
    folder: userPictures(uid),
    given: readAvatar(args),
    stored: (await getUser(cloud, uid))?.avatarUrl,
  };
  await changeAvatar(call, avatar, avatarUrl =>
    cloud.realtime.update(
      change(avatarUrl === undefined ? {} : { [`${userNode(uid)}/avatarUrl`]: avatarUrl }),
    ),
  );
};
