import { wait } from '../../core/wait';
import { getTableName } from '../db/paths';
import { SYNC_STATUS } from '../db/vocabulary';
import { announceReset, receive } from './notices';
import { prepare } from './places';
import { getAsideName } from './rescue';
import { getEmptyStatements, readLayout } from './sqlSchema';
import type { DatabaseHandle } from './types';

/**
 * Empties the database and closes it. Nobody can open it meanwhile; the second pass takes what was written by those who
 * had it open.
 */
export const reset = async (db: DatabaseHandle) => {
  const database = await db.getInstance().catch((error: unknown) => {
    if (db.closing) throw error;
  });
  const { engine, resetWaits } = db.settings;
  const [before, between, after] = resetWaits;
  const empty = async () => {
    if (!database) return false;
    const { connection } = database;
    try {
      await connection.alone(async () => connection.write(getEmptyStatements(await readLayout(connection))));
      return true;
    } catch {
      return false;
    }
  };
  prepare(db);
  db.closing = true;
  try {
    await wait(before);
    await empty();
    await wait(between);
    const isEmpty = await empty();
    await wait(after);
    await db.close();
    await engine.deleteDatabase(getAsideName(db.name));
    // A file that does not open, or is damaged, must neither keep anybody from logging out nor its rows for the next user.
    if (!isEmpty) await engine.deleteDatabase(db.name);
    announceReset(db, database?.connection);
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
