import { addTables, BELOW, type Database } from './database';
import type { Path } from './tree';

/**
 * Writes that a client leaves behind for the moment when its connection ends. They are stored at once,
 * so they are carried out even when the server itself dies first.
 */
export interface Farewells {
  /** Replaces what the same connection left at and below the path. */
  add: (connection: string, path: Path, sent: unknown) => void;
  /** Forgets what it left at and below the path. */
  cancel: (connection: string, path: Path) => void;
  run: (connection: string) => void;
  /** For those of connections that a former run of the server held. */
  runAll: () => void;
}

interface Write {
  path: Path;
  sent: unknown;
}

const TABLES = [
  `create table farewells (
     connection text not null, path text not null, sent text not null, primary key (connection, path)
   ) without rowid`,
];

/** `carryOut` writes and calls `done` in one transaction. */
export const createFarewells = (
  database: Database,
  carryOut: (writes: Write[], done: () => void) => void,
): Farewells => {
  addTables(database, 'farewells', TABLES);
  const insert = database.prepare('insert into farewells values (?, ?, ?)');
  const removeUnder = database.prepare(
    `delete from farewells where connection = @connection
     and (@path = '' or path = @path or (${BELOW}))`,
  );
  const removeOf = database.prepare('delete from farewells where connection = ?');
  const connections = database.prepare<[], string>('select distinct connection from farewells').pluck();
  // In this order a value comes before what was set inside it later.
  const select = database.prepare<[string], { path: string; sent: string }>(
    'select path, sent from farewells where connection = ? order by path',
  );

  const cancel = (connection: string, path: Path) =>
    void removeUnder.run({ connection, path: path.join('/') });
  const run = (connection: string) => {
    const writes = select.all(connection).map(({ path, sent }) => ({
      path: path.split('/').filter(Boolean),
      sent: JSON.parse(sent) as unknown,
    }));
    if (writes.length) carryOut(writes, () => void removeOf.run(connection));
  };

  return {
    cancel,
    add: database.transaction((connection: string, path: Path, sent: unknown) => {
      cancel(connection, path);
      insert.run(connection, path.join('/'), JSON.stringify(sent ?? null));
    }),
    run,
    runAll: () => connections.all().forEach(run),
  };
};
