import { closeSync, mkdirSync, openSync } from 'node:fs';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';

export type Database = Sqlite.Database;

/** The data file cannot be used as it is; the message is written for the person who starts the server. */
class DataFileError extends Error {}

export const DATA_FILE = 'zund.db';
export const CLAIM_FILE = 'server.lock';
/** "Zund" in ASCII: tells our file from any other SQLite file. */
const APPLICATION = 0x5a756e64;
/** Rises only when older servers must keep away from the file; tables have versions of their own. */
const FORMAT = 1;

/** Opens the one file that holds everything, or makes it. A file that is not ours is left untouched. */
export const openDatabase = (dataFolder: string): Database => {
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
  const file = join(dataFolder, DATA_FILE);
  let database: Database | undefined;
  try {
    // A new file is its owner's alone, also in a folder that others may read; SQLite gives its log the same rights.
    closeSync(openSync(file, 'a', 0o600));
    database = new Sqlite(file);
    prepare(database, file);
    return database;
  } catch (error) {
    database?.close();
    throw explain(error, file);
  }
};

/**
 * Only one server may work on a folder: a second one would take the first one's clients for gone. Close what this
 * gives to free the folder; the system does it when a process dies. The host's tool needs no claim.
 */
export const claimFolder = (dataFolder: string): Database => {
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
  const claim = new Sqlite(join(dataFolder, CLAIM_FILE), { timeout: 0 });
  try {
    claim.pragma('journal_mode = memory');
    claim.exec('begin exclusive');
    return claim;
  } catch {
    claim.close();
    throw new DataFileError(
      `A server is running on ${dataFolder} already. Stop it first, or choose another data folder.`,
    );
  }
};

const prepare = (database: Database, file: string) => {
  const number = (pragma: string) => Number(database.pragma(pragma, { simple: true }));
  const isNew = number('application_id') === 0 && !database.prepare('select 1 from sqlite_master').get();
  if (!isNew) {
    if (number('application_id') !== APPLICATION) {
      throw new DataFileError(`${file} belongs to another program. Choose another data folder.`);
    }
    if (number('user_version') > FORMAT) throw newer(file);
    const fault = database.pragma('quick_check(1)', { simple: true });
    if (fault !== 'ok') throw damaged(file, String(fault));
  }
  database.pragma('journal_mode = wal');
  // An acknowledged write must survive a power cut too.
  database.pragma('synchronous = full');
  database.pragma('cache_size = -32000');
  // What is deleted leaves nothing in the pages that it stood in.
  database.pragma('secure_delete = on');
  if (!isNew) return;
  database.transaction(() => {
    database.pragma(`application_id = ${APPLICATION}`);
    database.pragma(`user_version = ${FORMAT}`);
    database.exec('create table parts (name text primary key, version integer not null) without rowid');
  })();
};

/** Rows whose path lies below @path: "/" is directly followed by "0", so this range holds nothing else. */
export const BELOW = "path > @path || '/' and path < @path || '0'";

/**
 * What was deleted stands in SQLite's own log until that is emptied. Another process may be at work in it: then the next
 * call does it.
 */
export const emptyLog = (database: Database) => {
  const patience = Number(database.pragma('busy_timeout', { simple: true }));
  database.pragma('busy_timeout = 0');
  try {
    database.pragma('wal_checkpoint(truncate)');
  } finally {
    database.pragma(`busy_timeout = ${patience}`);
  }
};

const LOOK_FOR_OTHERS = 1000;

/** Calls soon after another process, such as the host's tool, has written to the file. Returns the call that ends it. */
export const watchOthers = (database: Database, tell: () => void) => {
  const version = database.prepare<[], number>('pragma data_version').pluck();
  let seen = version.get();
  const timer = setInterval(() => {
    const now = version.get();
    if (now === seen) return;
    seen = now;
    tell();
  }, LOOK_FOR_OTHERS).unref();
  return () => clearInterval(timer);
};

/**
 * Brings the tables of one part of the server up to date. `steps` is the list of SQL texts that ever
 * built them, oldest first: add to its end, and never change a step that people already have.
 */
export const addTables = (database: Database, part: string, steps: string[]) =>
  database
    .transaction(() => {
      const row = database.prepare('select version from parts where name = ?').get(part) as
        | { version: number }
        | undefined;
      const version = row?.version ?? 0;
      if (version > steps.length) throw newer(database.name);
      if (version === steps.length) return;
      for (const step of steps.slice(version)) database.exec(step);
      database.prepare('insert or replace into parts values (?, ?)').run(part, steps.length);
    })
    .immediate();

const newer = (file: string) =>
  new DataFileError(
    `${file} was written by a newer version of this server. Update the server, or choose another data folder.`,
  );

const damaged = (file: string, detail: string) =>
  new DataFileError(
    `${file} is damaged (${detail}). It was left as it is: put back a copy of it, or choose another data folder.`,
  );

const explain = (error: unknown, file: string) => {
  if (!(error instanceof Sqlite.SqliteError)) return error;
  if (/^SQLITE_(NOTADB|CORRUPT)/.test(error.code)) return damaged(file, error.message);
  if (/^SQLITE_BUSY/.test(error.code))
    return new DataFileError(`${file} is in use by another program. Close that first.`);
  return new DataFileError(`${file} cannot be opened (${error.message}).`);
};
