import type { SqlValue, Statement } from './types';

/** The bytes of files, by their names in the worker. */
export type SavedFiles = Map<string, Uint8Array<ArrayBuffer>>;

/** The first message to a worker. */
export interface Start {
  sqlite: WebAssembly.Module;
  /** What the worker before it had open: for files that are gone. */
  saved?: SavedFiles;
  /** Works on copies, as there is no room for more. */
  inMemory?: boolean;
}

/** What the page asks of the worker that has the database files. */
export type Request = { name: string } /** Answered with the texts of the rows, joined by commas. */ & (
  | { op: 'read'; sql: string; args?: SqlValue[] }
  | { op: 'write'; statements: Statement[] }
  | { op: 'remove' }
  | { op: 'rename'; newName: string }
  /** Answered with all that is open. */
  | { op: 'save' }
);

/** Tells once, without being asked, that what is written from now on does not last. */
export type InMemory = { inMemory: true };

export type Answer = { result?: string; error?: string; saved?: SavedFiles };
