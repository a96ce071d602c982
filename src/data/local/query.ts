/** Runs queries on the rows of one collection and reads the rows into documents. */
import type { Doc } from '../db/doc';
import type { QueryObj } from '../db/queryObj';
import type { Condition } from './conditions';
import type { Connection } from './driver/types';
import { queryRunArray } from './evaluate';
import { countRows, fetchIds, fetchRows } from './rows';
import { getDocData, isSameRow, type Place, type Row, rowId } from './table';
import { getRowQueryAndUnresolvedQuery } from './translate';

/** A row with its document. A row that is read again unchanged keeps its `Found`, so that equal means identical. */
export interface Found {
  /**
   * The row's id, by which a later read finds this entry again. The document's key is kept in the
   * document.
   */
  id: string;
  row: Row;
  doc: Doc;
}

type IsSame = (a: Row, b: Row) => boolean;

/**
 * Matches new rows to the last result by row id, whatever their order. If the last result held A
 * and B and the rows are now B, C and a changed A, B keeps its entry while C and A get new ones.
 * The result follows the order of the rows.
 */
export const toFound = (
  place: Place,
  rows: Row[],
  last: (Found | undefined)[] = [],
  isSame: IsSame = isSameRow,
) => {
  const known = new Map(last.map(found => [found?.id, found]));
  return rows.map((row): Found => {
    const id = rowId(row);
    const found = known.get(id);
    return found && isSame(found.row, row) ? found : { id, row, doc: getDocData(place, row) };
  });
};

/**
 * Works in two stages: the conditions that the declared fields allow narrow the rows in the
 * database, and what remains of the query runs in memory on their documents.
 */
export const queryRunRows = async (
  connection: Connection,
  place: Place,
  query?: QueryObj,
  last?: Found[],
) => {
  if (!query) return toFound(place, await fetchRows(connection, place), last);
  const { rowQuery, unresolvedQuery } = getRowQueryAndUnresolvedQuery(place.table.declared, query);
  const found = toFound(place, await fetchRows(connection, place, rowQuery), last);
  if (!unresolvedQuery) return found;
  // Keyed by the document object itself, so queryRunArray has to return the very objects it was
  // given. That leads back to the kept entries, which a copy would not.
  const byDoc = new Map(found.map(entry => [entry.doc, entry]));
  return queryRunArray([...byDoc.keys()], unresolvedQuery).map(doc => byDoc.get(doc)!);
};

/** For those who change the rows: a query that needs memory would change too many. */
export const queryRunRowsRaw = (connection: Connection, place: Place, query: QueryObj) => {
  const { rowQuery, unresolvedQuery } = getRowQueryAndUnresolvedQuery(place.table.declared, query);
  if (unresolvedQuery) {
    // Thrown before anything is fetched, so a caller never gets rows that only part of the query
    // has chosen.
    throw new Error(
      `A raw local query cannot be executed in memory. Query have unresolved parts: ${unresolvedQuery.toString()}`,
    );
  }
  return fetchRows(connection, place, rowQuery);
};

/**
 * Lets the database answer when the whole query can be translated, and otherwise loads the rows
 * and filters them in memory. Without a query the conditions are empty, which means the whole
 * collection.
 */
const byRows = async <T>(
  connection: Connection,
  place: Place,
  query: QueryObj | undefined,
  run: (conditions: Condition[]) => Promise<T>,
  otherwise: (found: Found[]) => T,
) => {
  const split = query && getRowQueryAndUnresolvedQuery(place.table.declared, query);
  if (split?.unresolvedQuery) return otherwise(await queryRunRows(connection, place, query));
  return run(split?.rowQuery ?? []);
};

export const queryRunRowsIds = (connection: Connection, place: Place, query?: QueryObj) =>
  byRows(
    connection,
    place,
    query,
    conditions => fetchIds(connection, place, conditions),
    found => found.map(({ doc }) => doc.key),
  );

/**
 * Counting in the database builds no documents; only the way through memory has to.
 */
export const queryCountRunRows = (connection: Connection, place: Place, query?: QueryObj) =>
  byRows(
    connection,
    place,
    query,
    conditions => countRows(connection, place, conditions),
    found => found.length,
  );
