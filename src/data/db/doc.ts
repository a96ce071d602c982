import type { CHANGE, SyncStatus } from './vocabulary';

/** The fields of a document, its meta fields among them. */
export type DocData = Record<string, unknown>;

/** A document as the local database hands it out. It is shared with other readers: never change it, copy it. */
export interface Doc extends DocData {
  key: string;
  _syncStatus: SyncStatus;
}

/** What one write did to one document, or what became of it between two results of a live query. */
export type DocChange =
  | { type: typeof CHANGE.ADDED; data: Doc }
  | { type: typeof CHANGE.MODIFIED; prevData: Doc; data: Doc }
  | { type: typeof CHANGE.REMOVED; data: Doc };
