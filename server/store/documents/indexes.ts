import type { Database } from '../database';
import { NAME } from './filter';
import { encodeValue, seal, turnOver } from './order';
import type { Part, Plan } from './plan';
import { lastName, parentOf, type StoredDocument, valueOf } from './query';
import { parseRow, type Row } from './rows';
import { parseFieldPath } from './value';

export const INDEX_TABLES = `
  create table indexes (
    id integer primary key, name text not null, isGroup integer not null, parts text not null,
    unique (name, isGroup, parts)
  );
  create table entries (
    indexId integer not null, collection integer not null, key blob not null, document integer not null,
    primary key (indexId, collection, key)
  ) without rowid`;

interface Index {
  id: number;
  /** The last name of the collections that it covers. */
  name: string;
  isGroup: boolean;
  parts: Part[];
  /** The parts as a text, to find it by. */
  text: string;
}

/** Where entries of a group's index lie, which spans all collections of one name. */
export const GROUP = 0;
/** Queries by names made up at run time must not slow down every write; past this they are answered by a scan. */
const MAX_INDEXES = 100;
const FILLED_AT_ONCE = 1000;

const without = (keys: Buffer[], others: Buffer[]) =>
  keys.filter(key => !others.some(other => other.equals(key)));

/**
 * One index for each kind of question that was ever asked of a collection. It is made by the first such query, so
 * a write touches only what is used; in return that one query reads the whole collection (a second for 100,000).
 */
export const createIndexes = (database: Database) => {
  const selectAll = database.prepare<[], { id: number; name: string; isGroup: number; parts: string }>(
    'select * from indexes',
  );
  const selectIndex = database
    .prepare<[string, number, string], number>(
      'select id from indexes where name = ? and isGroup = ? and parts = ?',
    )
    .pluck();
  const insertIndex = database.prepare('insert into indexes (name, isGroup, parts) values (?, ?, ?)');
  const insertEntry = database.prepare('insert or replace into entries values (?, ?, ?, ?)');
  const removeEntry = database.prepare(
    'delete from entries where indexId = ? and collection = ? and key = ?',
  );
  const selectStored = database.prepare<[string, number, number], Row>(
    `select id, collection, path, created, updated, fields from documents
     where collection in (select id from collections where name = ?) and fields is not null and id > ?
     order by id limit ?`,
  );
  const version = database.prepare<[], number>('pragma data_version').pluck();
  let known: { version: number | undefined; byName: Map<string, Index[]> } | undefined;

  /** Another process, such as the admin tool, may have added some. */
  const list = (name: string) => {
    const current = version.get();
    if (known?.version !== current) {
      known = { version: current, byName: new Map() };
      for (const row of selectAll.all()) {
        remember({ ...row, isGroup: row.isGroup === 1, parts: parseParts(row.parts), text: row.parts });
      }
    }
    return known?.byName.get(name) ?? [];
  };
  const remember = (index: Index) => {
    known?.byName.set(index.name, [...(known.byName.get(index.name) ?? []), index]);
  };

  const create = (name: string, isGroup: boolean, parts: Part[], text: string): Index =>
    database
      .transaction(() => {
        // Another process may have made it a moment ago.
        const made = selectIndex.get(name, isGroup ? 1 : 0, text);
        const id = made ?? Number(insertIndex.run(name, isGroup ? 1 : 0, text).lastInsertRowid);
        const index = { id, name, isGroup, parts, text };
        if (made !== undefined) return index;
        for (let last = 0, rows = selectStored.all(name, last, FILLED_AT_ONCE); rows.length; ) {
          for (const row of rows)
            for (const key of entryKeys(index, parseRow(row))) put(index, row.collection, key, row.id);
          last = rows.at(-1)?.id ?? last;
          rows = selectStored.all(name, last, FILLED_AT_ONCE);
        }
        return index;
      })
      .immediate();

  const put = (index: Index, collection: number, key: Buffer, document: number) =>
    insertEntry.run(index.id, index.isGroup ? GROUP : collection, key, document);
  const remove = (index: Index, collection: number, key: Buffer) =>
    removeEntry.run(index.id, index.isGroup ? GROUP : collection, key);

  return {
    /** Undefined when there are too many already. */
    find(name: string, isGroup: boolean, parts: Part[]): number | undefined {
      const indexes = list(name);
      const text = formatParts(parts);
      const found = indexes.find(index => index.isGroup === isGroup && index.text === text);
      if (found) return found.id;
      const isBasic = parts.length === 1 && parts[0]?.field.text === NAME;
      if (indexes.length >= MAX_INDEXES && !isBasic) return undefined;
      const index = create(name, isGroup, parts, text);
      remember(index);
      return index.id;
    },
    /** Part of the transaction that stores the document. */
    update(
      id: number,
      collection: number,
      before: StoredDocument | undefined,
      after: StoredDocument | undefined,
    ) {
      const path = before?.path ?? after?.path ?? '';
      for (const index of list(lastName(parentOf(path)))) {
        const old = before ? entryKeys(index, before) : [];
        const now = after ? entryKeys(index, after) : [];
        for (const key of without(old, now)) remove(index, collection, key);
        for (const key of without(now, old)) put(index, collection, key, id);
      }
    },
    /** After a transaction that was undone, with all indexes that it made. */
    forget() {
      known = undefined;
    },
  };
};

export type Indexes = ReturnType<typeof createIndexes>;

/** Two statements for each direction: the entries of one stretch with their documents, and their numbers alone. */
export const prepareScans = (database: Database) => {
  const prepare = (direction: string) => {
    const stretch = `where e.indexId = ? and e.collection = ? and e.key > ? and e.key < ? order by e.key ${direction}`;
    return {
      documents: database.prepare<[number, number, Buffer, Buffer], Row>(
        `select d.* from entries e join documents d on d.id = e.document ${stretch}`,
      ),
      numbers: database
        .prepare<[number, number, Buffer, Buffer, number, number], number>(
          `select e.document from entries e ${stretch} limit ? offset ?`,
        )
        .pluck(),
    };
  };
  const scans = { up: prepare('asc'), down: prepare('desc') };
  return ({ backwards }: Plan) => (backwards ? scans.down : scans.up);
};

const entryKeys = (index: Index, document: StoredDocument): Buffer[] => {
  let keys = [Buffer.of()];
  for (const { field, kind } of index.parts) {
    const value = valueOf(document, field);
    if (!value) return [];
    const parts =
      kind === 'element' ? distinct((value.arrayValue?.values ?? []).map(encodeValue)) : [encodeValue(value)];
    keys = parts.flatMap(part =>
      keys.map(key => Buffer.concat([key, kind === 'down' ? turnOver(part) : part])),
    );
  }
  return keys.map(seal);
};

const distinct = (keys: Buffer[]) =>
  keys.filter((key, i) => keys.findIndex(other => other.equals(key)) === i);

const formatParts = (parts: Part[]) => JSON.stringify(parts.map(({ field, kind }) => [field.text, kind]));
const parseParts = (text: string): Part[] =>
  (JSON.parse(text) as [string, Part['kind']][]).map(([text, kind]) => ({
    field: { text, path: parseFieldPath(text) ?? [text] },
    kind,
  }));
