/**
 * Copies of realtime nodes in the local database. A node may have been read by itself or as a part of one above it: a copy
 * changes those above it and replaces those below, so that the nearest one always holds the truth.
 */
import get from 'lodash/get';
import isPlainObject from 'lodash/isPlainObject';
import setWith from 'lodash/setWith';
import unset from 'lodash/unset';
import { getSyncTimestamp } from '../../core/clock';
import { createQueue } from '../../core/queue';
import type { Doc } from '../db/doc';
import { SYNC_STATUS, TABLE_DOC_ID, TYPE } from '../db/vocabulary';
import { Q } from '../local/conditions';
import type { BatchOperation, LocalDb, Release } from '../local/types';

const NODES = '_nodes';

interface NodeCopy {
  value: unknown;
  /** When it was stored. */
  at: number;
}

/** The node itself, then those above it. */
const getCovering = (path: string) => {
  const keys = path.split('/');
  return keys.map((_, index) => keys.slice(0, keys.length - index).join('/'));
};

/** "0" is the character that follows the slash. */
const findBelow = (localDb: LocalDb, path: string) =>
  localDb.queryNative(NODES, [
    Q.where(TABLE_DOC_ID, Q.gt(`${path}/`)),
    Q.where(TABLE_DOC_ID, Q.lt(`${path}0`)),
  ]);

const getKeysBelow = (row: Doc, path: string) => path.slice(row.key.length + 1).split('/');

const parse = (row: Doc) => JSON.parse(String(row.value)) as unknown;

const toCopy = (path: string, rows: (Doc | undefined)[]): NodeCopy | undefined => {
  const row = rows.find(each => each);
  if (!row) return undefined;
  const value = parse(row);
  return { value: row.key === path ? value : get(value, getKeysBelow(row, path)), at: Number(row.at) };
};

const put = (id: string, value: unknown, at: unknown): BatchOperation => ({
  ref: { colPath: NODES, id },
  type: TYPE.SET,
  // As text: a row would take some texts for dates.
  data: { value: JSON.stringify(value ?? null), at },
});

const putInto = (row: Doc, path: string, value: unknown) => {
  const whole = parse(row) ?? {};
  if (!isPlainObject(whole)) return [];
  if (value === null) unset(whole, getKeysBelow(row, path));
  else setWith(whole, getKeysBelow(row, path), value, Object);
  return put(row.key, whole, row.at);
};

const store = async (localDb: LocalDb, path: string, value: unknown) => {
  const [above, below] = await Promise.all([
    localDb.bulkGet(NODES, getCovering(path).slice(1)),
    findBelow(localDb, path),
  ]);
  const operations = [
    put(path, value, getSyncTimestamp().getTime()),
    ...above.flatMap(row => (row ? putInto(row, path, value) : [])),
    ...below.map(({ key }) => ({ ref: { colPath: NODES, id: key }, type: TYPE.DELETE })),
  ];
  await localDb.batch(operations, SYNC_STATUS.synced, true);
};

/** A copy above is read, changed and written: two at once would undo each other. */
const inTurn = createQueue();

export const createNodeMirror = (localDb: LocalDb) => ({
  read: async (path: string) => toCopy(path, await localDb.bulkGet(NODES, getCovering(path))),

  listen: (path: string, onCopy: (copy: NodeCopy | undefined) => void): Release =>
    localDb.bulkListeners(NODES, getCovering(path), rows => onCopy(toCopy(path, rows))),

  store: (path: string, value: unknown) => inTurn(() => store(localDb, path, value)),
});
