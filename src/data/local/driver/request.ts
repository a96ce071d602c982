import type { SqlValue, Statement } from './types';

/** What the page asks of the worker that has the database files. */
export type Request = { name: string } /** Answered with the texts of the rows, joined by commas. */ & (
  | { op: 'read'; sql: string; args?: SqlValue[] }
  | { op: 'write'; statements: Statement[] }
  | { op: 'remove' }
  | { op: 'rename'; newName: string }
);

export type Answer = { result?: string; error?: string };
