/**
 * Copies of realtime nodes in the local database. A node may have been read by itself or as a part of one above it: the
 * newest copy that covers it counts.
 */
import get from 'lodash/get';
import isPlainObject from 'lodash/isPlainObject';
import setWith from 'lodash/setWith';
import type { Doc } from '../db/doc';
import { SYNC_STATUS, TYPE } from '../db/vocabulary';
import { createQueue } from '../local/driver/queue';
import type { LocalDb, Release } from '../local/types';

const NODES = '_nodes';

export interface NodeCopy {
  value: unknown;
  /** When it was stored, by this device's clock. */
  at: number;
}

/** The node itself, then those above it. */
const getCovering = (path: string) => {
  const keys = path.split('/');
  return keys.map((_, index) => keys.slice(0, keys.length - index).join('/'));
};

const parse = (row: Doc) => JSON.parse(String(row.value)) as unknown;

/** Rows keep values as text: a row would take some texts for dates. */
const toText = (value: unknown) => JSON.stringify(value ?? null);

const toCopy = (path: string, rows: (Doc | undefined)[]): NodeCopy | undefined => {
  let newest: Doc | undefined;
  for (const row of rows) if (row && (!newest || Number(row.at) > Number(newest.at))) newest = row;
  if (!newest) return undefined;
  const below = path.slice(newest.key.length + 1);
  const value = parse(newest);
  return { value: below ? get(value, below.split('/')) : value, at: Number(newest.at) };
};

let last = 0;
/** Rises with each copy, so that one is always the newest. */
const getTime = () => {
  last = Math.max(Date.now(), last + 1);
  return last;
};

const store = async (localDb: LocalDb, path: string, value: unknown) => {
  const [own = path, ...above] = getCovering(path);
  const rows = (await localDb.bulkGet(NODES, above)).filter(row => row !== undefined);
  const at = getTime();
  const write = (id: string, data: object) => ({
    ref: { colPath: NODES, id },
    type: TYPE.SET,
    data: { ...data },
  });
  const parents = rows.flatMap(row => {
    const whole = parse(row);
    if (!isPlainObject(whole)) return [];
    setWith(whole as object, path.slice(row.key.length + 1).split('/'), value, Object);
    return [write(row.key, { value: toText(whole), at: row.at })];
  });
  await localDb.batch([write(own, { value: toText(value), at }), ...parents], SYNC_STATUS.synced);
};

/** A copy above is read, changed and written: two at once would undo each other. */
const inTurn = createQueue();

export const createNodeMirror = (localDb: LocalDb) => ({
  read: async (path: string) => toCopy(path, await localDb.bulkGet(NODES, getCovering(path))),

  listen: (path: string, onCopy: (copy: NodeCopy | undefined) => void): Release =>
    localDb.bulkListeners(NODES, getCovering(path), rows => onCopy(toCopy(path, rows))),

  store: (path: string, value: unknown) => inTurn(() => store(localDb, path, value)),
});
