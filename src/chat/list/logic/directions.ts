/** At which end of a view's rows the newest one lies. */
import findLastIndex from 'lodash/findLastIndex';
import matches from 'lodash/matches';
import { DIRECTION, type Direction } from '../../../data/db/vocabulary';
import type { ListRow } from './rows';

/**
 * An object matches rows by the properties it names, through lodash's `matches`; a function is
 * called with the row itself.
 */
type Test = Partial<ListRow> | ((row: ListRow) => boolean);

/** Rows that an operation gets may be changed in place. */
export interface DirectionAdapter {
  listDirection: Direction;
  /**
   * The search starts at the newest end, so of several matching rows the newest wins. The index
   * still counts from the start of the array, and is -1 when no row matches.
   */
  findIndexFromNewer(rows: readonly ListRow[], test: Test): number;
  /** The messages on the newer side of a row. */
  getUnreadCount(rows: readonly ListRow[], index: number): number;
  addOldMessage(rows: ListRow[], row: ListRow): void;
  /** Between the row at the index and those newer than it. */
  insertOldMessageBeforeIndex(rows: ListRow[], index: number, row: ListRow): void;
  /**
   * The three lists must already run in this direction: they are joined as they stand, neither
   * sorted nor freed of duplicates.
   */
  getNewMessagesArray(window: ListRow[], older: ListRow[], newer: ListRow[]): ListRow[];
  getNewestVisibleMessage(rows: readonly ListRow[]): ListRow | undefined;
  getOldestVisibleMessage(rows: readonly ListRow[]): ListRow | undefined;
  takeNewerMessages(rows: ListRow[], count: number): ListRow[];
}

const toTest = (test: Test) => (typeof test === 'function' ? test : matches(test));
/**
 * Rows with a `system` text do not count as messages, so they do not raise the unread count.
 */
const countMessages = (rows: ListRow[]) => rows.filter(({ system }) => !system).length;

export const newestFirst: DirectionAdapter = {
  listDirection: DIRECTION.DESCENDING,
  findIndexFromNewer: (rows, test) => rows.findIndex(toTest(test)),
  getUnreadCount: (rows, index) => countMessages(rows.slice(0, index)),
  addOldMessage: (rows, row) => void rows.push(row),
  insertOldMessageBeforeIndex: (rows, index, row) => void rows.splice(index, 0, row),
  getNewMessagesArray: (window, older, newer) => [...newer, ...window, ...older],
  getNewestVisibleMessage: rows => rows[0],
  getOldestVisibleMessage: rows => rows.at(-1),
  takeNewerMessages: (rows, count) => rows.slice(0, count),
};

export const oldestFirst: DirectionAdapter = {
  listDirection: DIRECTION.ASCENDING,
  findIndexFromNewer: (rows, test) => findLastIndex(rows, toTest(test)),
  // Newer rows lie behind the index: of five rows with index 2, those at 3 and 4 are counted. The
  // index must be that of a row that was found.
  getUnreadCount: (rows, index) => countMessages(rows.slice(index + 1)),
  addOldMessage: (rows, row) => void rows.unshift(row),
  // Into [a, b] at index 0 the row goes between a and b, as b is the newer one.
  insertOldMessageBeforeIndex: (rows, index, row) => void rows.splice(index + 1, 0, row),
  getNewMessagesArray: (window, older, newer) => [...older, ...window, ...newer],
  getNewestVisibleMessage: rows => rows.at(-1),
  getOldestVisibleMessage: rows => rows[0],
  takeNewerMessages: (rows, count) => rows.slice(-count),
};
