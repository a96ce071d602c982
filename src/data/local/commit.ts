/**
 * The one road of all writes of the row store: read the rows that are meant, apply the operations one after the other,
 * store what became of the rows in one transaction, tell the readers.
 */
import isEqual from 'lodash/isEqual';
import { createGroups } from '../../core/queue';
import type { DocChange, DocData } from '../db/doc';
import { CHANGE, type SyncStatus, TYPE, type WriteType } from '../db/vocabulary';
import type { Connection, Statement } from './driver/types';
import { announce } from './notices';
import { getPlace } from './places';
import { processData } from './processData';
import { fetchRowsById, putRows, removeRows } from './rows';
import { MEASURE_TABLES } from './sqlSchema';
import {
  getDocData,
  getRowId,
  isMarkedDeleted,
  isSameRow,
  markDeleted,
  type Place,
  type Row,
  rowId,
  setDocData,
} from './table';
import type { DatabaseHandle } from './types';

export interface Operation {
  path: string;
  id: string;
  type: WriteType;
  data?: DocData;
}

export interface Options {
  status?: SyncStatus;
  /** Deletions destroy rows; else they mark them. */
  permanent?: boolean;
  /** An UPDATE without a row fails the whole write, unless it is set. */
  skipMissing?: boolean;
}

/** One row on its way through a write. */
interface Draft {
  before?: Row;
  now?: Row;
}

const isLive = (row: Row | undefined): row is Row => row !== undefined && !isMarkedDeleted(row);

const applyOperation = (
  place: Place,
  { id, type, data }: Operation,
  now: Row | undefined,
  options: Options,
) => {
  const live = isLive(now) ? now : undefined;
  if (type === TYPE.DELETE) {
    if (options.permanent) return undefined;
    return live ? markDeleted(live) : now;
  }
  // A row marked deleted is replaced by a new one.
  if (type === TYPE.SET) return setDocData(place, id, processData({}, data ?? {}), options.status, live);
  if (live)
    return setDocData(place, id, processData(getDocData(place, live), data ?? {}), options.status, live);
  if (options.skipMissing) return now;
  throw new Error(`No doc to update ${place.path}/${id}`);
};

const getChange = (place: Place, { before, now }: Draft): DocChange | undefined => {
  const prevData = isLive(before) && getDocData(place, before);
  const data = isLive(now) && getDocData(place, now);
  if (prevData && data)
    return isEqual(prevData, data) ? undefined : { type: CHANGE.MODIFIED, prevData, data };
  if (data) return { type: CHANGE.ADDED, data };
  return prevData ? { type: CHANGE.REMOVED, data: prevData } : undefined;
};

const getStatements = ({ table }: Place, drafts: Draft[]): Statement[] => {
  const removed = drafts.flatMap(({ before, now }) => (before && !now ? [rowId(before)] : []));
  const put = drafts.filter(({ now }) => now);
  const changed = table.columns.filter((_, at) =>
    put.some(({ before, now }) => !before || before[at] !== now?.[at]),
  );
  const rows = put.map(({ now }) => now as Row);
  return [
    ...(removed.length ? [removeRows(table.name, removed)] : []),
    ...(rows.length ? [putRows(table.name, table.columns, rows, changed)] : []),
  ];
};

/** Beyond this many a write is a load: readers look for themselves instead of being told each change. */
const MAX_TOLD_CHANGES = 100;

export const store = async (db: DatabaseHandle, connection: Connection, drafts: Map<Place, Draft[]>) => {
  const changed = [...drafts].flatMap(([place, all]) => {
    const real = all.filter(
      ({ before, now }) => before !== now && !(before && now && isSameRow(before, now)),
    );
    return real.length ? [{ place, drafts: real }] : [];
  });
  if (!changed.length) return;
  const statements = changed.flatMap(({ place, drafts }) => getStatements(place, drafts));
  const isLarge = changed.some(({ drafts }) => drafts.length > MAX_TOLD_CHANGES);
  await connection.write(isLarge ? [...statements, MEASURE_TABLES] : statements);
  for (const { place, drafts } of changed) {
    if (drafts.length > MAX_TOLD_CHANGES) announce(db, connection, place.path);
    else
      announce(
        db,
        connection,
        place.path,
        drafts.flatMap(draft => getChange(place, draft) ?? []),
      );
  }
};

interface Write {
  operations: Operation[];
  options: Options;
  /** The row of each operation's document as it then stands. */
  done: { place: Place; row: Row | undefined }[];
  error?: unknown;
}

const run = async (db: DatabaseHandle, writes: Write[]) => {
  const operations = writes.flatMap(write => write.operations);
  const places = new Map<string, Place>();
  for (const path of new Set(operations.map(operation => operation.path)))
    places.set(path, await getPlace(db, path));
  const { connection } = await db.getInstance();

  await connection.alone(async () => {
    const drafts = new Map<Place, Map<string, Draft>>();
    const read = async (place: Place, path: string) => {
      const ids = operations
        .filter(operation => operation.path === path)
        .map(({ id }) => getRowId(place, id));
      const rows = await fetchRowsById(connection, place.table, [...new Set(ids)]);
      const known = new Map(rows.map(row => [rowId(row), { before: row, now: row }]));
      drafts.set(place, new Map(ids.map(id => [id, known.get(id) ?? {}])));
    };
    await Promise.all([...places].map(([path, place]) => read(place, path)));

    const apply = (operation: Operation, options: Options) => {
      const place = places.get(operation.path)!;
      const draft = drafts.get(place)!.get(getRowId(place, operation.id))!;
      const last = draft.now;
      draft.now = applyOperation(place, operation, last, options);
      return { place, row: draft.now ?? last };
    };
    for (const write of writes)
      write.done = write.operations.map(operation => apply(operation, write.options));

    await store(
      db,
      connection,
      new Map([...drafts].map(([place, ofPlace]) => [place, [...ofPlace.values()]])),
    );
  });
};

/**
 * The turn, the reading and the disk cost the same for one write as for many: those that wait go together. One that fails
 * takes none of the others with it.
 */
const runTogether = createGroups(async (db: DatabaseHandle, writes: Write[]) => {
  const isDone =
    writes.length > 1 &&
    (await run(db, writes).then(
      () => true,
      () => false,
    ));
  if (isDone) return;
  for (const write of writes) {
    await run(db, [write]).catch((error: unknown) => {
      write.error = error;
    });
  }
});

export const commit = async (db: DatabaseHandle, operations: Operation[], options: Options) => {
  const write: Write = { operations, options, done: [] };
  await runTogether(db, write);
  if (write.error) throw write.error;
  return write.done;
};
