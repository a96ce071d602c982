import { BELOW, type Database } from '../database';
import { invalid } from './fault';
import { lastName, parentOf, type Query, type StoredDocument } from './query';
import { type Fields, sizeOf } from './value';

// A removed document keeps its row without fields, so that clients which were away can be told.
export const DOCUMENT_TABLES = `
  create table collections (id integer primary key, path text not null unique, name text not null);
  create index collectionsByName on collections (name);
  create table documents (
    id integer primary key, collection integer not null, path text not null unique,
    created integer not null, updated integer not null, fields text
  );
  create index documentsByTime on documents (updated, collection)`;

export interface Row {
  id: number;
  collection: number;
  path: string;
  created: number;
  updated: number;
  fields: string;
}
type AnyRow = Omit<Row, 'fields'> & { fields: string | null };

const MAX_SIZE = 1024 * 1024;

export const parseRow = ({ path, created, updated, fields }: Row): StoredDocument => ({
  path,
  created,
  updated,
  fields: JSON.parse(fields) as Fields,
});

const parseAnyRow = (row: AnyRow): StoredDocument | undefined =>
  row.fields === null ? undefined : parseRow({ ...row, fields: row.fields });

export const collectionPath = ({ parent, collection = '' }: Query) =>
  parent ? `${parent}/${collection}` : collection;

/** The documents on disk, by path, number, time and place. */
export const createRows = (database: Database) => {
  const selectByPath = database.prepare<[string], AnyRow>('select * from documents where path = ?');
  const selectById = database.prepare<[number], AnyRow>('select * from documents where id = ?');
  const selectBelow = database.prepare<{ path: string }, Row>(
    `select * from documents where (@path = '' or ${BELOW}) and fields is not null`,
  );
  const insert = database.prepare(
    'insert into documents (collection, path, created, updated, fields) values (?, ?, ?, ?, ?)',
  );
  const update = database.prepare('update documents set created = ?, updated = ?, fields = ? where id = ?');

  const selectCollection = database
    .prepare<[string], number>('select id from collections where path = ?')
    .pluck();
  const insertCollection = database.prepare('insert into collections (path, name) values (?, ?)');
  const selectCollectionsBelow = database
    .prepare<{ path: string }, string>(
      `select path from collections c where (@path = '' or ${BELOW}) and exists (
         select 1 from documents d where d.path > c.path || '/' and d.path < c.path || '0' and d.fields is not null
       )`,
    )
    .pluck();

  const selectChanged = database
    .prepare<[number], number>('select id from documents where updated > ? order by updated')
    .pluck();
  const selectChangedWhere = (column: string) =>
    database
      .prepare<[number, string], number>(
        `select id from documents where updated > ? and collection in (select id from collections where ${column} = ?)`,
      )
      .pluck();
  const selectChangedInCollection = selectChangedWhere('path');
  const selectChangedInGroup = selectChangedWhere('name');

  return {
    get: (path: string) => {
      const row = selectByPath.get(path);
      return row && parseAnyRow(row);
    },
    load: (id: number) => {
      const row = selectById.get(id);
      return row && { path: row.path, document: parseAnyRow(row) };
    },
    findId: (path: string) => selectByPath.get(path)?.id,
    findCollection: (path: string) => selectCollection.get(path),
    eachBelow: (path: string) => selectBelow.iterate({ path }),
    changedSince: (time: number, query?: Query) => {
      if (query?.collection === undefined) return selectChanged.all(time);
      if (query.group) return selectChangedInGroup.all(time, query.collection);
      return selectChangedInCollection.all(time, collectionPath(query));
    },
    collections: (parent: string) => {
      const depth = parent ? parent.split('/').length : 0;
      const names = selectCollectionsBelow.all({ path: parent }).map(path => path.split('/')[depth] ?? '');
      return [...new Set(names)].sort();
    },
    /** Without a document the path is left with the time of its removal. */
    put: (path: string, document: StoredDocument | undefined, time: number) => {
      const row = selectByPath.get(path);
      const parent = parentOf(path);
      const collection =
        row?.collection ??
        selectCollection.get(parent) ??
        Number(insertCollection.run(parent, lastName(parent)).lastInsertRowid);
      const fields = document ? JSON.stringify(document.fields) : null;
      if (document && fields && fields.length > MAX_SIZE && sizeOf(document.fields) > MAX_SIZE) {
        throw invalid(`Document '${path}' exceeds the maximum allowed size of 1,048,576 bytes.`);
      }
      if (row) update.run(document?.created ?? row.created, time, fields, row.id);
      const id = row?.id ?? Number(insert.run(collection, path, time, time, fields).lastInsertRowid);
      return { id, collection };
    },
  };
};

export type Rows = ReturnType<typeof createRows>;
