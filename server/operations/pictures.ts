import { refuseArgument } from './args';
import type { Cloud } from './cloud';

const JPEG = /^data:image\/jpe?g;base64,([A-Za-z0-9+/]+={0,2})$/;
const MAX_BYTES = 5 * 1024 * 1024;

const readJpeg = (dataUrl: string) => {
  const bytes = Buffer.from(JPEG.exec(dataUrl)?.[1] ?? '', 'base64');
  const isJpeg = bytes[0] === 0xff && bytes[1] === 0xd8 && bytes[2] === 0xff;
  return isJpeg && bytes.length <= MAX_BYTES ? bytes : refuseArgument('This picture cannot be used.');
};

/**
 * What an avatar field shall hold: the app sends a new picture itself, the stored link when nothing changed, and
 * nothing when the picture was taken away. `path` is the place of this one avatar. A link from elsewhere is refused:
 * everybody who sees it would call on a foreign server.
 */
export const saveAvatar = async (
  { files }: Pick<Cloud, 'files'>,
  path: string,
  given: unknown,
  stored: string | null | undefined,
): Promise<string | null> => {
  if (given && given === stored) return stored ?? null;
  if (!given) {
    if (stored) await files.remove(path);
    return null;
  }
  const bytes = readJpeg(typeof given === 'string' ? given : '');
  return files.link(path, await files.save(path, 'image/jpeg', bytes));
};
