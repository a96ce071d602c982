/**
 * Paths of the document database and the names that the local copy makes of them. Segments at even places are
 * collections, those at odd places documents. A wildcard path has a label in braces in place of a document.
 */
import { COL_PARAM_PREFIX, ID_SEP, TABLE_PREFIX } from './localTables';

export const sanitizePath = <T>(path: T) =>
  (typeof path === 'string' ? path.replace(/^\/|\/$/g, '') : path) as T;

const isDocumentPlace = (place: number) => place % 2 === 1;

/** The form that all collections of one shape share: campaigns/{p1}/characters. */
export const getGenericPath = (path: string) =>
  sanitizePath(path)
    .split('/')
    .map((segment, place) => (isDocumentPlace(place) ? `{p${(place + 1) / 2}}` : segment))
    .join('/');

export const getPathParams = (path: string) =>
  sanitizePath(path)
    .split('/')
    .filter((_, place) => isDocumentPlace(place));

export const getDocIdParamsPrefix = (params: string[]) => params.join(ID_SEP);
export const getDocIdWithParamsPrefix = (prefix: string, id: string) => (prefix ? prefix + ID_SEP + id : id);
export const getDocIdWithParams = (params: string[], id: string) =>
  getDocIdWithParamsPrefix(getDocIdParamsPrefix(params), id);
export const getDocIdWithPath = (collectionPath: string, id: string) =>
  getDocIdWithParams(getPathParams(collectionPath), id);

export const getTableName = (index: number) => TABLE_PREFIX + String(index).padStart(2, '0');
export const getTableIndex = (table: string) =>
  Number.parseInt(table.slice(table.indexOf(TABLE_PREFIX) + TABLE_PREFIX.length), 10);
export const getDbName = (name: string) => `db_${name}`;

/** Parameter column to the label in that place of the path; a label other than "*" names a field of the documents read. */
export type WildcardParams = Record<string, string>;

const known = new Map<string, WildcardParams | undefined>();

export const getWildcardParams = (path: string | undefined): WildcardParams | undefined => {
  if (!path?.includes('{')) return undefined;
  if (!known.has(path)) known.set(path, readWildcardParams(path));
  return known.get(path);
};

const readWildcardParams = (path: string): WildcardParams | undefined => {
  if (!/\{[^]*\}/.test(path)) return undefined;
  const labels = getPathParams(path).map(
    (segment, index) => [COL_PARAM_PREFIX + index, /\{(.*)\}/.exec(segment)?.[1]] as const,
  );
  return Object.fromEntries(labels.filter((entry): entry is [string, string] => entry[1] !== undefined));
};

export const isWildcardPath = (path: string | undefined) => getWildcardParams(path) !== undefined;

const literal = (text: string) => text.replace(/[.*+?^$()[\]\\|]/g, '\\$&');

export const getWildcardPathRegex = (path: string) =>
  new RegExp(
    path
      .split(/(\{[^/]*?\})/)
      .map((part, index) => (index % 2 ? '.*' : literal(part)))
      .join(''),
  );

const refuseWildcard = (path: string, action: string) => {
  if (isWildcardPath(path))
    throw new Error(`[TESSARO DB] Error while trying to ${action} with wildcard path (${path})`);
};
export const validateWildcardWrite = (path: string) =>
  refuseWildcard(path, 'perform write action in collection');
export const validateWildcardRemoteRead = (path: string) => refuseWildcard(path, 'read remote collection');

const splitAtLast = (path: string): [string, string] => {
  const at = path.lastIndexOf('/');
  return at < 0 ? ['', path] : [path.slice(0, at), path.slice(at + 1)];
};
export const getColPathAndDocId = (path: string) => {
  const [colPath, id] = splitAtLast(path);
  return { colPath, id };
};
export const getCollectionName = (path: string) => splitAtLast(path)[1];
