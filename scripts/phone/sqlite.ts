import { rmSync } from 'node:fs';
import Database from 'better-sqlite3';

type Rows = unknown[][];

class NativeStatement {
  prepared?: Database.Statement;
  rows: Rows = [];

  async runAsync(_database: unknown, params: Record<string, unknown>) {
    // Whole numbers as keys come in their order.
    const args = Object.values(params);
    if (!this.prepared?.reader) {
      const done = this.prepared?.run(...args);
      return { changes: done?.changes, lastInsertRowId: Number(done?.lastInsertRowid), firstRowValues: [] };
    }
    this.rows = this.prepared.raw().all(...args) as Rows;
    return { changes: 0, lastInsertRowId: 0, firstRowValues: this.rows.shift() ?? [] };
  }
  getAllAsync = async () => this.rows.splice(0);
  getColumnNamesAsync = async () =>
    this.prepared?.reader ? this.prepared.columns().map(({ name }) => name) : [];
  resetAsync = async () => undefined;
  finalizeAsync = async () => undefined;
}

class NativeDatabase {
  private readonly database: Database.Database;
  constructor(path: string) {
    this.database = new Database(path);
  }
  initAsync = async () => undefined;
  closeAsync = async () => void this.database.close();
  execAsync = async (sql: string) => void this.database.exec(sql);
  prepareAsync = async (statement: NativeStatement, sql: string) => {
    statement.prepared = this.database.prepare(sql);
  };
}

/** The native half of a phone's databases. */
export const createSQLite = (folder: string) => ({
  defaultDatabaseDirectory: folder,
  ensureDatabasePathExistsAsync: async () => undefined,
  deleteDatabaseAsync: async (path: string) => rmSync(path),
  NativeDatabase,
  NativeStatement,
});
