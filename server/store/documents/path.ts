const MAX_BYTES = 1500;
const MAX_NAMES = 200;
const RESERVED = /^__.*__$/s;

export const isReserved = (name: string) => RESERVED.test(name);

/** "campaigns/c1/messages". `forBounds` allows names that only queries use. */
export const isPath = (path: string, forBounds = false) => {
  const names = path.split('/');
  return (
    names.length <= MAX_NAMES &&
    names.every(
      name =>
        name &&
        name !== '.' &&
        name !== '..' &&
        Buffer.byteLength(name) <= MAX_BYTES &&
        (forBounds || !isReserved(name)),
    )
  );
};

/** Documents and collections take turns in a path, and a document comes second. */
export const isDocumentPath = (path: string) => isPath(path) && path.split('/').length % 2 === 0;
