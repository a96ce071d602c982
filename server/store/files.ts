import { randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { addTables, BELOW, type Database } from './database';

interface StoredFile {
  /** As the app names it, such as "avatars/u1.jpg". */
  path: string;
  contentType: string;
  size: number;
  savedAt: number;
  /** Whoever has it may download the file. */
  token: string;
}

export interface FileStore {
  find: (path: string) => StoredFile | undefined;
  read: (path: string) => Buffer | undefined;
  save: (path: string, contentType: string, bytes: Uint8Array, token?: string) => StoredFile;
  remove: (path: string) => void;
  /** Paths of all files below one. */
  below: (path: string) => string[];
}

const TABLES = [
  `create table files (
     path text primary key, contentType text not null, size integer not null, savedAt integer not null,
     token text not null, name text not null
   ) without rowid`,
];

/** On disk each file has a name of our own, so no path from outside ever reaches the file system. */
export const createFileStore = (database: Database, dataFolder: string, now: () => number): FileStore => {
  addTables(database, 'files', TABLES);
  const folder = join(dataFolder, 'files');
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const select = database.prepare<[string], StoredFile>(
    'select path, contentType, size, savedAt, token from files where path = ?',
  );
  const nameOf = database.prepare<[string], string>('select name from files where path = ?').pluck();
  const insert = database.prepare(
    'insert or replace into files values (@path, @contentType, @size, @savedAt, @token, @name)',
  );
  const remove = database.prepare('delete from files where path = ?');
  const selectBelow = database
    .prepare<{ path: string }, string>(`select path from files where ${BELOW}`)
    .pluck();
  const discard = (name: string | undefined) => name && rmSync(join(folder, name), { force: true });

  return {
    find: path => select.get(path),
    read: path => {
      const name = nameOf.get(path);
      return name && existsSync(join(folder, name)) ? readFileSync(join(folder, name)) : undefined;
    },
    save: (path, contentType, bytes, token = randomUUID()) => {
      const former = nameOf.get(path);
      const name = randomUUID();
      const file = { path, contentType, size: bytes.length, savedAt: now(), token };
      writeFileSync(join(folder, name), bytes, { flush: true });
      insert.run({ ...file, name });
      discard(former);
      return file;
    },
    remove: path => {
      const name = nameOf.get(path);
      remove.run(path);
      discard(name);
    },
    below: path => selectBelow.all({ path }),
  };
};
