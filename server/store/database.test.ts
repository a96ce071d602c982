/*
 * Opens real data files in a new temporary folder for each test. Files that the server cannot use
 * must be refused with a fitting message and keep their bytes; good ones must carry their table
 * versions and their newest commit time from one opening to the next.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createClock } from './clock';
import { addTables, DATA_FILE, openDatabase } from './database';

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'zund-'));
  file = join(folder, DATA_FILE);
});
afterEach(() => rmSync(folder, { recursive: true }));

const fill = () => {
  const database = openDatabase(folder);
  addTables(database, 'things', ['create table things (text text)']);
  const insert = database.prepare('insert into things values (?)');
  for (let i = 0; i < 100; i++) insert.run('x'.repeat(1000));
  return database;
};

const UNUSABLE: Record<string, [RegExp, () => void]> = {
  'no database': [/is damaged/, () => writeFileSync(file, 'My notes. '.repeat(1000))],
  'the file of another program': [
    /another program/,
    () => new Sqlite(file).exec('create table a (b)').close(),
  ],
  'a newer file': [/newer version/, () => void fill().pragma('user_version = 99')],
  'a file with a hole': [
    /is damaged/,
    () => {
      // Closing moves the rows from SQLite's log into the main file, which is the one overwritten
      // next.
      fill().close();
      // Bytes 8192 to 39,999 become 7. The start stays whole, so the file still passes for ours
      // and only its content is broken.
      writeFileSync(file, readFileSync(file).fill(7, 8192, 40_000));
    },
  ],
};
test.each(Object.entries(UNUSABLE))(
  '%s is refused in plain words and left as it is',
  (_, [message, make]) => {
    make();
    const before = readFileSync(file);
    expect(() => openDatabase(folder)).toThrow(message);
    expect(readFileSync(file).equals(before)).toBe(true);
  },
);

test('tables are brought up to date once, and those of a newer server are left alone', () => {
  const steps = ['create table notes (text text)', 'alter table notes add column author text'];
  const first = openDatabase(folder);
  // Only the first step runs, and version 1 is noted.
  addTables(first, 'notes', steps.slice(0, 1));
  first.prepare('insert into notes values (?)').run('kept');
  first.close();
  const second = openDatabase(folder);
  addTables(second, 'notes', steps);
  // Version 2 is noted by now, so this call does nothing; running the second step again would
  // fail, as the column exists.
  addTables(second, 'notes', steps);
  expect(second.prepare('select * from notes').all()).toEqual([{ text: 'kept', author: null }]);
  expect(() => addTables(second, 'notes', [])).toThrow(/newer version/);
  second.close();
});

test('commits never share a time, whatever the machine clock says and however often the file is opened', () => {
  // Each turn opens the file anew, so the last time can only come from there. 1000.7 is floored to
  // 1000 but 1001 is taken, which gives 1002; 5 gives 1003; 2000 is ahead again and stands.
  const times = [1000, 1000, 1000.7, 5, 2000].map(now => {
    const database = openDatabase(folder);
    const time = createClock(database, () => now).next();
    database.close();
    return time;
  });
  expect(times).toEqual([1000, 1001, 1002, 1003, 2000]);
});
