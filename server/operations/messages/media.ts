import { MESSAGES } from '../../../src/core/paths';
import { refuseArgument } from '../args';
import type { Call } from '../cloud';

const MAX_BYTES = 5 * 1024 * 1024;

/** By the bytes with which such a file begins. A drawing that can hold scripts is not among them. */
const FORMATS = [
  { start: /^\xff\xd8\xff/, extension: 'jpg', type: 'image/jpeg' },
  { start: /^\x89PNG\r\n/, extension: 'png', type: 'image/png' },
  { start: /^GIF8[79]a/, extension: 'gif', type: 'image/gif' },
  { start: /^RIFF[^]{4}WEBP/, extension: 'webp', type: 'image/webp' },
];

const readPicture = (dataUrl: unknown) => {
  const data =
    typeof dataUrl === 'string' ? /^data:image\/\w+;base64,([A-Za-z0-9+/]+={0,2})$/.exec(dataUrl) : null;
  const bytes = Buffer.from(data?.[1] ?? '', 'base64');
  const format = FORMATS.find(({ start }) => start.test(bytes.toString('latin1', 0, 12)));
  if (!format || bytes.length > MAX_BYTES) return refuseArgument('This picture cannot be sent.');
  return { ...format, bytes };
};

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
  const { bytes, extension, type } = readPicture(dataUrl);
  const folder = id();
  const path = `${MESSAGES}/${folder}/${campaignId}/${messageId}.${extension}`;
  const token = await cloud.files.save(path, type, bytes);
  return { reference: `${folder}/${token}/${extension}`, discard: () => cloud.files.remove(path) };
};
