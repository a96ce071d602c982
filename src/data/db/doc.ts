import type { CHANGE, SyncStatus } from './vocabulary';

/** The fields of a document, its meta fields among them. */
export type DocData = Record<string, unknown>;

/** A document as the local database hands it out. It is shared with other readers: never change it, copy it. */
export interface Doc extends DocData {
  key: string;
  _syncStatus: SyncStatus;
}

/** What one write did to one document, or what became of it between two results of a live query. */
export type DocChange<T = Doc> =
  | { type: typeof CHANGE.ADDED; data: T }
  | { type: typeof CHANGE.MODIFIED; prevData: T; data: T }
  | { type: typeof CHANGE.REMOVED; data: T };
