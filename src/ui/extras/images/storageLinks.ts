import { getSyncTimestamp } from '../../../core/clock';
import { askForDownloadLink } from '../../../core/cloud/downloadLink';
import { getErrorCode } from '../../../core/networkErrors';
import { DAY } from '../../../core/time';
import type { KeyValueStorage } from '../../../platform/contracts';
import { storage } from '../../../platform/storage';

/** Stands for the link of a picture that does not exist, so that it is not asked for again and again. */
export const NOT_FOUND = '_NF_';

interface StoredLink {
  u: string;
  /** When it is asked for anew; milliseconds. */
  t: number;
  /** Names the version of the picture, which the link then outlives no longer. */
  h?: string;
}

interface Options {
  storage: KeyValueStorage;
  askForLink: (path: string) => Promise<string>;
  now?: () => number;
}

export const getCacheKey = (path: string) => `_IMG_STOR_${path}`;

const parse = (text: string | null) => {
  try {
    const record = JSON.parse(text ?? 'null') as Partial<StoredLink> | null;
    return typeof record?.u === 'string' ? (record as StoredLink) : undefined;
  } catch {
    return undefined;
  }
};
const asLink = (value?: string) => (value === NOT_FOUND ? undefined : value);

/** The links of pictures in the file storage: each is asked for once a day, and found without a network. */
export const createStorageLinks = ({
  storage,
  askForLink,
  now = () => getSyncTimestamp().getTime(),
}: Options) => {
  const held = new Map<string, { value: string; hash?: string }>();
  const readRecord = (path: string) => storage.getItem(getCacheKey(path)).then(parse, () => undefined);

  /** The link, or NOT_FOUND. */
  const getInMemoryDownloadUrl = (path: string, hash?: string) => {
    const entry = held.get(path);
    return entry && (!entry.hash || entry.hash === hash) ? entry.value : undefined;
  };

  const getCachedUrl = async (path: string, hash?: string) => {
    const value = getInMemoryDownloadUrl(path, hash);
    if (value) return value;
    const record = await readRecord(path);
    if (!record || (hash ? record.h !== hash : record.t < now())) return undefined;
    held.set(path, { value: record.u, hash });
    return record.u;
  };

  const setCachedUrl = async (path: string, value: string, hash?: string) => {
    held.set(path, { value, hash });
    const record: StoredLink = { u: value, t: now() + DAY, h: hash };
    await storage.setItem(getCacheKey(path), JSON.stringify(record));
  };

  const remCachedUrl = async (path: string) => {
    held.delete(path);
    await storage.removeItem(getCacheKey(path));
  };

  const getDownloadUrlWithPathAndCheck = async (path: string, hash?: string) => {
    const cached = await getCachedUrl(path, hash);
    if (cached) return asLink(cached);
    try {
      const link = await askForLink(path);
      // A full device keeps no record; the picture shows all the same.
      await setCachedUrl(path, link, hash).catch(() => undefined);
      return link;
    } catch (error) {
      if (getErrorCode(error) === 'storage/object-not-found') {
        await setCachedUrl(path, NOT_FOUND, hash);
        return undefined;
      }
      // Without a network an old link still leads to what the device holds of the picture.
      return asLink((await readRecord(path))?.u);
    }
  };

  const getDownloadUrl = async (path: string, hash?: string) =>
    asLink(getInMemoryDownloadUrl(path, hash) ?? (await getDownloadUrlWithPathAndCheck(path, hash)));

  return {
    getCachedUrl,
    setCachedUrl,
    remCachedUrl,
    getInMemoryDownloadUrl,
    getDownloadUrl,
    getDownloadUrlWithPathAndCheck,
  };
};

export const storageLinks = createStorageLinks({ storage, askForLink: askForDownloadLink });
