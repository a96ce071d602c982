import { randomBytes } from 'node:crypto';
import { addTables, type Database } from './database';

export interface SettingsStore {
  /** Made with the file: a browser keeps copies of documents by project, and those of wiped data must not return. */
  projectId: string;
  /** Remote configuration as the host has set it; all values are texts. */
  remoteValues: () => Record<string, string>;
  /** Without a value the app's own default holds again. */
  setRemoteValue: (name: string, value: string | undefined) => void;
}

const TABLES = [
  `create table project (id text not null);
   create table remoteValues (name text primary key, value text not null) without rowid`,
];

export const createSettingsStore = (database: Database): SettingsStore => {
  addTables(database, 'settings', TABLES);
  const project = database.prepare<[], string>('select id from project').pluck();
  if (!project.get()) {
    database.prepare('insert into project values (?)').run(`demo-zund-${randomBytes(4).toString('hex')}`);
  }
  const all = database.prepare<[], { name: string; value: string }>('select name, value from remoteValues');
  const set = database.prepare('insert or replace into remoteValues values (?, ?)');
  const remove = database.prepare('delete from remoteValues where name = ?');
  return {
    projectId: project.get() ?? '',
    remoteValues: () => Object.fromEntries(all.all().map(({ name, value }) => [name, value])),
    setRemoteValue: (name, value) => {
      if (value === undefined) remove.run(name);
      else set.run(name, value);
    },
  };
};
