/** Results of recent reads, so that screens with the same rows do not read the file again. A write forgets them. */
import { getGenericPath, getWildcardPathRegex, isWildcardPath } from '../db/paths';

const standsFor = (wildcard: string, path: string) =>
  isWildcardPath(wildcard) &&
  getGenericPath(wildcard) === getGenericPath(path) &&
  getWildcardPathRegex(wildcard).test(path);

/** True when the collections of the two paths may share documents. */
export const isSharedPath = (a: string, b: string) => a === b || standsFor(a, b) || standsFor(b, a);

export const createKept = <T>(getLimit: () => number) => {
  /** By collection path, then by key. */
  const results = new Map<string, Map<string, T>>();
  let size = 0;
  let writes = 0;

  const drop = (path: string) => {
    size -= results.get(path)?.size ?? 0;
    results.delete(path);
  };

  const set = (path: string, key: string, value: T) => {
    // The path that was filled first goes first.
    for (const oldest of results.keys()) {
      if (size < getLimit()) break;
      drop(oldest);
    }
    const ofPath = results.get(path) ?? new Map<string, T>();
    results.set(path, ofPath);
    if (!ofPath.has(key)) size++;
    ofPath.set(key, value);
  };

  /** The kept results of the keys, the others from `read`. Nothing found is asked for again at the next time. */
  const getMany = async (
    path: string,
    keys: string[],
    read: (missing: string[]) => Promise<(T | undefined)[]>,
  ) => {
    const found = new Map(keys.map(key => [key, results.get(path)?.get(key)]));
    const missing = [...found.keys()].filter(key => found.get(key) === undefined);
    if (missing.length) {
      const before = writes;
      for (const [at, value] of (await read(missing)).entries()) {
        const key = missing[at] as string;
        found.set(key, value);
        // A write since the reading began may have made it old.
        if (value !== undefined && writes === before) set(path, key, value);
      }
    }
    return keys.map(key => found.get(key));
  };

  return {
    getMany,
    get: async <V extends T | undefined>(path: string, key: string, read: () => Promise<V>) =>
      (await getMany(path, [key], async () => [await read()]))[0] as V,
    set,
    /** Inside the write, once it is applied. */
    registerChanges(path: string) {
      writes++;
      for (const known of results.keys()) if (isSharedPath(known, path)) drop(known);
    },
    resetAll() {
      writes++;
      size = 0;
      results.clear();
    },
  };
};
