/** Looks through a damaged file for what exists nowhere else, before the database is built anew. */
import { internalError } from '../../core/errors';
import type { Doc } from '../db/doc';
import { getGenericPath } from '../db/paths';
import { getDatabase } from './descriptors';
import type { Connection } from './driver/types';
import type { Database } from './open';
import { moveRow } from './reindex';
import { putRows, readChunks } from './rows';
import type { LocalSettings } from './settings';
import { describeTable, getDocData, type Row, type Table } from './table';
import { assignTable, readTableMap } from './tableRegistry';
import type { LocalDbOptions } from './types';

/**
 * `reset` deletes the file by this same name, so both have to take it from here. A database 'main'
 * is set aside as 'main-damaged'.
 */
export const getAsideName = (name: string) => `${name}-damaged`;

interface Saved {
  genericPath: string;
  /**
   * The layout of the damaged file, by which `rows` are ordered; `restore` needs it to read them
   * before it moves them.
   */
  table: Table;
  rows: Row[];
}

const readUntilDamage = async (
  connection: Connection,
  table: Table,
  order: 'asc' | 'desc',
  isWanted: (doc: Doc) => boolean,
) => {
  // Declared outside the `try`, so that the rows read before an error are kept.
  const rows: Row[] = [];
  try {
    // When a portion of 100 fails, `readChunks` goes on row by row, so the error arrives here only
    // at the first row that cannot be read.
    for await (const portion of readChunks(connection, table, order, 100)) {
      rows.push(...portion.filter(row => isWanted(getDocData({ table }, row))));
    }
    return { rows, isWhole: true };
  } catch (error) {
    internalError(error, `rescue ${table.name} ${order}`);
    return { rows, isWhole: false };
  }
};

/** From both ends, so that only what lies at the damaged place is lost. */
const readWhatIsLeft = async (connection: Connection, table: Table, isWanted: (doc: Doc) => boolean) => {
  const front = await readUntilDamage(connection, table, 'asc', isWanted);
  // A second reading would find every row again and save it twice.
  if (front.isWhole) return front.rows;
  const back = await readUntilDamage(connection, table, 'desc', isWanted);
  // If rows 150 to 180 of 500, counted from 0, cannot be read, the front gives 0 to 149 and the
  // back 499 down to 181, which is turned round to keep the order.
  return [...front.rows, ...back.rows.reverse()];
};

const search = async (connection: Connection, { name, rescue = {} }: LocalDbOptions): Promise<Saved[]> => {
  const descriptor = await getDatabase(name);
  // The stored descriptor goes first; the map in the damaged file is read only if the descriptor
  // has none, as that table may be what is broken.
  const map = descriptor?.collectionTableMap ?? (await readTableMap(connection)) ?? {};
  const saved: Saved[] = [];
  for (const [path, isWanted] of Object.entries(rescue)) {
    const genericPath = getGenericPath(path);
    const place = map[genericPath];
    if (!place) continue;
    // Uses the mapping stored with the descriptor, since the columns must be those of the old
    // file.
    const table = describeTable(place.table, descriptor?.mappings?.[genericPath]);
    saved.push({ genericPath, table, rows: await readWhatIsLeft(connection, table, isWanted) });
  }
  return saved;
};

const restore = ({ name, connection, getCollectionFields }: Database, saved: Saved[]) =>
  connection.alone(async () => {
    for (const { genericPath, table, rows } of saved) {
      // A collection without saved rows gets no table assigned here.
      if (!rows.length) continue;
      // The new database may give the collection another table and other columns, so each row is
      // moved from the old layout to this one.
      const next = describeTable(
        await assignTable(name, connection, genericPath),
        getCollectionFields(genericPath),
      );
      const moved = rows.map(row => moveRow(table, next, genericPath, row));
      await connection.write([putRows(next.name, next.columns, moved)]);
    }
  });

/** Sets the file aside, searches it, and puts what was found into the database that `rebuild` makes in its place. */
export const rescueAndRebuild = async (
  options: LocalDbOptions,
  { engine }: LocalSettings,
  rebuild: () => Promise<Database>,
) => {
  const aside = getAsideName(options.name);
  // Comes first, so that `rebuild` finds the name free and the search works on the renamed file.
  await engine.rename(options.name, aside);
  let saved: Saved[] = [];
  try {
    const connection = await engine.open(aside);
    // The connection is closed whether or not the search succeeds, and before the rebuild begins.
    saved = await search(connection, options).finally(() => connection.close());
  } catch (error) {
    // A failed search is reported and leaves `saved` empty: the user gets a new database without
    // the old rows rather than none.
    internalError(error, 'rescue');
  }
  const database = await rebuild();
  await restore(database, saved);
  return database;
};
