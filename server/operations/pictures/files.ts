import { CAMPAIGNS, CHARACTERS, MESSAGES, USERS } from '../../../src/core/paths';
import type { Call } from '../cloud';

/** Where pictures lie. Each new one of a user, campaign or character gets a name of its own in its owner's folder. */
export const userPictures = (userId: string) => `avatars/${USERS}/${userId}`;
export const campaignPictures = (campaignId: string) => `avatars/${CAMPAIGNS}/${campaignId}`;
/** Of all characters of a campaign, so that a copy of a character may come from any. */
export const characterPictures = (campaignId: string) => `avatars/${CHARACTERS}/${campaignId}`;

export const messagePicturePath = (
  campaignId: string,
  messageId: string,
  folder: string,
  extension: string,
) => `${MESSAGES}/${folder}/${campaignId}/${messageId}.${extension}`;

/** Where the picture lies that a message names as "folder/token/extension". */
export const messagePicture = (campaignId: string, messageId: string, media: unknown) => {
  const [folder, , extension] = typeof media === 'string' ? media.split('/') : [];
  return folder && extension && messagePicturePath(campaignId, messageId, folder, extension);
};

/** Where the picture lies behind a link that `files.link` has made. */
export const linkedPicture = (link: unknown) => {
  const [, path] = (typeof link === 'string' && /\/o\/([\w.%-]+)\?/.exec(link)) || [];
  try {
    return path && decodeURIComponent(path);
  } catch {
    return undefined;
  }
};

/**
 * A copy with a life of its own, for a copied character or a report. Gives its link, or null when there is no such
 * picture: `copyPicture(call, linkedPicture(avatarUrl), characterPictures(campaignId))`.
 */
export const copyPicture = async (
  { cloud: { files }, id }: Pick<Call, 'cloud' | 'id'>,
  path: string | undefined,
  folder: string,
) => {
  const copy = `${folder}/${id()}.${path?.split('.').pop()}`;
  const token = path && (await files.copy(path, copy));
  return token ? files.link(copy, token) : null;
};
