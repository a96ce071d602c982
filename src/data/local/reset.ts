import { getTableName } from '../db/paths';
import { SYNC_STATUS, wait } from '../db/vocabulary';
import { announceReset, receive } from './notices';
import { prepare } from './places';
import { getAsideName } from './rescue';
import { getEmptyStatements, readLayout } from './sqlSchema';
import type { DatabaseHandle } from './types';

/**
 * Empties the database. Nobody can open it meanwhile; the second pass takes what was written by those who had it open.
 */
export const reset = async (db: DatabaseHandle) => {
  const database = await db.getInstance().catch((error: unknown) => {
    if (db.closing) throw error;
  });
  const { engine } = db.settings;
  await engine.deleteDatabase(getAsideName(db.name));
  // A file that does not open must not keep anybody from logging out.
  if (!database) return engine.deleteDatabase(db.name);

  const { connection } = database;
  const [before, between, after] = db.settings.resetWaits;
  const empty = async () => {
    await connection.write(getEmptyStatements(await readLayout(connection)));
  };
  prepare(db);
  db.closing = true;
  try {
    await wait(before);
    await connection.alone(empty).catch(() => undefined);
    await wait(between);
    await connection.alone(empty).catch(() => undefined);
    announceReset(db, connection);
    await wait(after);
  } finally {
    db.closing = false;
  }
};

/** Nothing is sent and nothing fetched: what was changed here counts as known everywhere. */
export const sync = async (db: DatabaseHandle) => {
  const { connection } = await db.getInstance();
  const tables = Array.from({ length: db.tablesCount }, (_, index) => getTableName(index));
  await connection.alone(() =>
    connection.write(
      tables.flatMap(table => [
        { sql: `delete from ${table} where _status = ?`, args: [SYNC_STATUS.deleted] },
        {
          sql: `update ${table} set _status = ? where _status <> ?`,
          args: [SYNC_STATUS.synced, SYNC_STATUS.synced],
        },
      ]),
    ),
  );
  receive(db);
};
