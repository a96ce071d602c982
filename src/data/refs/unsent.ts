/**
 * A browser's cloud client keeps unsent writes on disk. On phones it has only memory: there they are kept beside the rows
 * that they changed, and sent again at the next start.
 */
import cloneDeepWith from 'lodash/cloneDeepWith';
import { generateId } from '../db/generateId';
import { TYPE } from '../db/vocabulary';
import type { BatchOperation, LocalDb } from '../local/types';
import type { RemoteWrite } from './remoteAdapter';

export const UNSENT_WRITES = '_unsentWrites';

export const clientKeepsWrites = () => typeof indexedDB !== 'undefined';

const DATE = '__DATE__';
const markDate = (value: unknown) =>
  value instanceof Date ? { type: DATE, value: value.getTime() } : undefined;

/** As text, since rows would take the place holders of the cloud's values for instructions to themselves. */
const toText = (writes: RemoteWrite[]) =>
  JSON.stringify(cloneDeepWith(writes, markDate), (_, value: unknown) =>
    value === undefined ? null : value,
  );
const fromText = (text: string) =>
  JSON.parse(text, (_, value: { type?: unknown; value: number } | null) =>
    value?.type === DATE ? new Date(value.value) : value,
  ) as RemoteWrite[];

/** To be stored together with the rows. */
export const keepUnsent = (writes: RemoteWrite[]): { id?: string; operations: BatchOperation[] } => {
  if (clientKeepsWrites()) return { operations: [] };
  const id = generateId();
  const ref = { colPath: UNSENT_WRITES, id };
  return { id, operations: [{ ref, type: TYPE.SET, data: { writes: toText(writes) } }] };
};

export const dropUnsent = (localDb: LocalDb, id: string) => localDb.delPermanently(UNSENT_WRITES, id);

/** In the order of the writes: a collection lists the oldest row first. */
export const readUnsent = async (localDb: LocalDb) => {
  if (clientKeepsWrites()) return [];
  const rows = await localDb.getAll(UNSENT_WRITES);
  return rows.map(({ key, writes }) => ({ id: key, writes: fromText(String(writes)) }));
};
