/**
 * Copies of realtime nodes in the local database. A node may have been read by itself or as a part of one above it: a copy
 * changes those above it and replaces those below, so that the nearest one always holds the truth.
 */
import chunk from 'lodash/chunk';
import cloneDeep from 'lodash/cloneDeep';
import get from 'lodash/get';
import isPlainObject from 'lodash/isPlainObject';
import setWith from 'lodash/setWith';
import uniq from 'lodash/uniq';
import unset from 'lodash/unset';
import { getSyncTimestamp } from '../../core/clock';
import { createGroups } from '../../core/queue';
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

/** SQLite takes a thousand conditions at most. */
const CONDITIONS = 100;

/** "0" is the character that follows the slash. */
const findBelow = async (localDb: LocalDb, paths: string[]) => {
  const isBelow = (path: string) =>
    Q.and(Q.where(TABLE_DOC_ID, Q.gt(`${path}/`)), Q.where(TABLE_DOC_ID, Q.lt(`${path}0`)));
  const parts = chunk(paths, CONDITIONS);
  return (
    await Promise.all(parts.map(part => localDb.queryNative(NODES, [Q.or(...part.map(isBelow))])))
  ).flat();
};

const getKeysBelow = (key: string, path: string) => path.slice(key.length + 1).split('/');

const toNodeCopy = (row: Doc): NodeCopy => ({ value: JSON.parse(String(row.value)), at: Number(row.at) });

const toCopy = (path: string, rows: (Doc | undefined)[]): NodeCopy | undefined => {
  const row = rows.find(each => each);
  if (!row) return undefined;
  const copy = toNodeCopy(row);
  return row.key === path ? copy : { ...copy, value: get(copy.value, getKeysBelow(row.key, path)) };
};

const toOperation = (id: string, copy: NodeCopy | undefined): BatchOperation => ({
  ref: { colPath: NODES, id },
  // As text: a row would take some texts for dates.
  ...(copy
    ? { type: TYPE.SET, data: { value: JSON.stringify(copy.value ?? null), at: copy.at } }
    : { type: TYPE.DELETE }),
});

const putInto = (key: string, { value, at }: NodeCopy, path: string, part: unknown): NodeCopy => {
  // Whoever brought the value goes on using it.
  const whole: unknown = cloneDeep(value ?? {});
  if (isPlainObject(whole)) {
    if (part === null) unset(whole, getKeysBelow(key, path));
    else setWith(whole as object, getKeysBelow(key, path), part, Object);
  }
  return { value: whole, at };
};

interface Arrived {
  path: string;
  value: unknown;
}

/** A copy above is read, changed and written: two at once would undo each other. */
const store = createGroups(async (localDb: LocalDb, arrived: Arrived[]) => {
  const paths = arrived.map(({ path }) => path);
  const [above, below] = await Promise.all([
    localDb.bulkGet(NODES, uniq(paths.flatMap(path => getCovering(path).slice(1)))),
    findBelow(localDb, paths),
  ]);
  const rows = [...above, ...below].filter(row => row !== undefined);
  const copies = new Map<string, NodeCopy | undefined>(rows.map(row => [row.key, toNodeCopy(row)]));
  const changed = new Set<string>();
  const change = (key: string, copy: NodeCopy | undefined) => {
    copies.set(key, copy);
    changed.add(key);
  };
  for (const { path, value } of arrived) {
    for (const [key, copy] of copies) {
      if (!copy) continue;
      if (key.startsWith(`${path}/`)) change(key, undefined);
      else if (path.startsWith(`${key}/`)) change(key, putInto(key, copy, path, value));
    }
    change(path, { value, at: getSyncTimestamp().getTime() });
  }
  const operations = Array.from(changed, key => toOperation(key, copies.get(key)));
  await localDb.batch(operations, SYNC_STATUS.synced, true);
});

export const createNodeMirror = (localDb: LocalDb) => ({
  read: async (path: string) => toCopy(path, await localDb.bulkGet(NODES, getCovering(path))),

  listen: (path: string, onCopy: (copy: NodeCopy | undefined) => void): Release =>
    localDb.bulkListeners(NODES, getCovering(path), rows => onCopy(toCopy(path, rows))),

  store: (path: string, value: unknown) => store(localDb, { path, value }),
});
