/** What the store asks of SQLite: the same on phones, in a browser and in Node. */

export type SqlValue = string | number | null;

export interface Statement {
  sql: string;
  args?: SqlValue[];
}

export interface Connection {
  /** "select", the columns, `rest`. Rows come as lists, in the order of the columns. */
  read(columns: readonly string[], rest: string, args?: SqlValue[]): Promise<SqlValue[][]>;
  /** One transaction: all or nothing. Statements must bear being run twice: a tab that takes over repeats them. */
  write(statements: Statement[]): Promise<void>;
  /** Runs one task at a time for this database, over all tabs. */
  alone<T>(task: () => Promise<T>): Promise<T>;
  /** To the other tabs. */
  tell(notice: object): void;
  /** From the other tabs, until it is closed; without a notice when anything may have changed. */
  listen(onNotice: (notice?: object) => void): void;
  /** After the tasks that wait for their turn. */
  close(): Promise<void>;
}

export interface Engine {
  open(name: string): Promise<Connection>;
  /** The file's place, for people who look for it. */
  getDatabasePath(name: string): string;
  deleteDatabase(name: string): Promise<void>;
  /** Runs a task in one tab at a time among those that share the files; without it there are no other tabs. */
  inOneTab?(name: string, task: () => Promise<void>): Promise<void>;
  /** Moves a damaged file out of the way, over an earlier one of the same new name. */
  rename(name: string, newName: string): Promise<void>;
}

/** For each connection: measuring a table reads only so many rows of each index. */
export const PRAGMAS = 'pragma analysis_limit = 400; pragma temp_store = memory';

/**
 * For engines to which each value costs a call: one text for each row, made inside SQLite, is many times faster.
 */
export const selectAsText = (columns: readonly string[], rest: string) =>
  `select json_array(${columns.join()}) as text ${rest}`;

export class DamagedFileError extends Error {}

/** The engines word it each in their own way. */
export const isDamage = (error: unknown) =>
  error instanceof DamagedFileError ||
  /malformed|not a database|SQLITE_(CORRUPT|NOTADB)/i.test(
    error instanceof Error ? error.message : String(error),
  );
