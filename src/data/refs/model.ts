/** Readers of one collection, which the database's mode sends to the local rows or to the cloud. */
import { META_FIELDS, OP } from '../db/vocabulary';
import type { DbRefs } from './types';

/**
 * The condition is part of the query, so the choice is made where the query runs and not on loaded
 * documents.
 */
const withArchived = (db: DbRefs, path: string, isArchived: boolean) =>
  db.collection(path).where(META_FIELDS.ARCHIVED, OP.EQUAL, isArchived).get();

/**
 * Sets no condition, so archived documents come along with the others.
 */
export const getDBCollectionData = (db: DbRefs, path: string) => db.collection(path).get();
export const getDBCollectionNotArchivedData = (db: DbRefs, path: string) => withArchived(db, path, false);
export const getDBCollectionArchivedData = (db: DbRefs, path: string) => withArchived(db, path, true);
export const getDBCollectionDocData = (db: DbRefs, path: string, id: string) =>
  db.collection(path).doc(id).get();
export const getDBCollectionDocsData = (db: DbRefs, path: string, ids: string[]) =>
  db.collection(path).getList(ids);

/**
 * Binds a database and a path to the readers above. Nothing is kept between calls: each one makes
 * its reference anew. The members with Data in their names read at once, while getCollection and
 * getDoc only return a reference to go on with.
 */
export const getModel = (db: DbRefs, path: string) => ({
  getCollection: () => db.collection(path),
  getCollectionData: () => getDBCollectionData(db, path),
  getCollectionNotArchivedData: () => getDBCollectionNotArchivedData(db, path),
  getCollectionArchivedData: () => getDBCollectionArchivedData(db, path),
  getDoc: (id: string) => db.collection(path).doc(id),
  getDocData: (id: string) => getDBCollectionDocData(db, path, id),
  getDocsData: (ids: string[]) => getDBCollectionDocsData(db, path, ids),
});
