import { IMAGE_MAX_SIZES } from '../../../src/core/constants';
import { refuseArgument } from '../args';
import type { Call, Data } from '../cloud';
import { linkedPicture } from './files';
import { readPicture } from './readPicture';

/** The argument `avatarUrl`: null takes the picture away, and without the field it stays. */
export const readAvatar = (args: unknown) => {
  const given = typeof args === 'object' && args !== null ? (args as Data) : {};
  return Object.hasOwn(given, 'avatarUrl') ? given.avatarUrl || null : undefined;
};

/**
 * Changes the picture of a user, campaign or character. `given` is what `readAvatar` gave: a new picture, or the link
 * that the app was shown, when nothing changed. Any other link is refused: everybody who sees it would call on a foreign
 * server. `write` stores the new link, null for none, or leaves the field alone when it gets undefined; only when that
 * has succeeded the former picture goes. One that has stored nothing gives false, and then the new picture goes.
 */
export const changeAvatar = async <T>(
  { cloud: { files }, id }: Pick<Call, 'cloud' | 'id'>,
  { folder, given, stored }: { folder: string; given: unknown; stored: unknown },
  write: (avatarUrl: string | null | undefined) => Promise<T>,
): Promise<T> => {
  // Another device may have changed the picture since the app was shown its link.
  if (given === undefined || linkedPicture(given)?.startsWith(`${folder}/`)) return write(undefined);
  const picture = given === null ? undefined : readPicture(given, IMAGE_MAX_SIZES.CHARACTER_AVATAR);
  if (picture && picture.extension !== 'jpg') refuseArgument('This picture cannot be used.');
  const path = `${folder}/${id()}.jpg`;
  const avatarUrl = picture ? files.link(path, await files.save(path, picture.type, picture.bytes)) : null;
  let result: T;
  try {
    result = await write(avatarUrl);
  } catch (error) {
    if (picture) await files.remove(path);
    throw error;
  }
  const spare = linkedPicture(result === false ? avatarUrl : stored);
  if (spare) await files.remove(spare);
  return result;
};
