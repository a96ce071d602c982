import { getDownloadUrl } from '../../../core/cloud';

/** Whether a picture is still on its way: then it stands in the message itself. */
export const checkBase64Image = (value: unknown) =>
  typeof value === 'string' && /^data:image\/\w+;base64/.test(value);

/** The address of a message's picture. Stored ones are named by folder, token and extension. */
export const getMessageMediaPath = (campaignId: string, messageId: string, media?: string | null) => {
  if (!media || checkBase64Image(media)) return media || undefined;
  const [folder, token = '', extension] = media.split('/');
  return getDownloadUrl(`messages/${folder}/${campaignId}/${messageId}.${extension}`, token);
};
