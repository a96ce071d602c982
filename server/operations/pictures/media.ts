import { IMAGE_MAX_SIZES } from '../../../src/core/constants';
import type { Call } from '../cloud';
import { messagePicturePath } from './files';
import { readPicture } from './readPicture';

/**
 * Stores a message's picture and gives its reference, "folder/token/extension". Each attempt has a folder of its own:
 * when the same message arrives twice at once, the one that is not kept can take its file away again.
 */
export const saveMedia = async (
  { cloud, id }: Call,
  campaignId: string,
  messageId: string,
  dataUrl: unknown,
) => {
  const { bytes, extension, type } = readPicture(dataUrl, IMAGE_MAX_SIZES.MESSAGE_IMAGE);
  const folder = id();
  const path = messagePicturePath(campaignId, messageId, folder, extension);
  const token = await cloud.files.save(path, type, bytes);
  return { reference: `${folder}/${token}/${extension}`, discard: () => cloud.files.remove(path) };
};
