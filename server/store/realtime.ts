import type { Clock } from './clock';
import { addTables, BELOW, type Database } from './database';
import { createFarewells, type Farewells } from './farewells';
import { type Branch, newBranch, type Path, settle, type Tree } from './tree';

export interface NodeChange {
  path: Path;
  value: Tree;
}

/** The tree of realtime nodes: small values that change often and are listened to at any depth. */
export interface RealtimeStore {
  read: (path: Path) => Tree;
  /** Works out what a write would store, without storing it. */
  settle: (path: Path, sent: unknown) => NodeChange;
  /** All or nothing; watchers hear of it once. */
  write: (changes: NodeChange[]) => void;
  watch: (watcher: (changed: Path[]) => void) => void;
  /** Tells watchers that anything may have changed. */
  tellAll: () => void;
  farewells: Farewells;
}

// One row for each value without children, found by its whole path: "users/u1/name".
const TABLES = ['create table nodes (path text primary key, value text not null) without rowid'];

export const createRealtimeStore = (database: Database, clock: Clock): RealtimeStore => {
  addTables(database, 'realtime', TABLES);
  const leaf = database.prepare<[string], string>('select value from nodes where path = ?').pluck();
  const everything = database.prepare<[], Row>('select path, value from nodes');
  const below = database.prepare<{ path: string }, Row>(`select path, value from nodes where ${BELOW}`);
  const insert = database.prepare('insert or replace into nodes values (?, ?)');
  const remove = database.prepare('delete from nodes where path = ?');
  const removeBelow = database.prepare(`delete from nodes where ${BELOW}`);
  const removeAll = database.prepare('delete from nodes');
  const watchers: ((changed: Path[]) => void)[] = [];

  const read = (path: Path): Tree => {
    const key = path.join('/');
    const value = key ? leaf.get(key) : undefined;
    if (value !== undefined) return JSON.parse(value) as Tree;
    const rows = key ? below.all({ path: key }) : everything.all();
    return rows.length ? grow(rows, path.length) : null;
  };

  const put = ({ path, value }: NodeChange) => {
    const key = path.join('/');
    if (key) {
      remove.run(key);
      removeBelow.run({ path: key });
    } else removeAll.run();
    if (value === null) return;
    // A value above gives way to the branch that now grows there.
    for (let end = 1; end < path.length; end++) remove.run(path.slice(0, end).join('/'));
    for (const [leafKey, leafValue] of leaves(key, value)) insert.run(leafKey, JSON.stringify(leafValue));
  };

  const settleNode = (path: Path, sent: unknown): NodeChange => ({
    path,
    value: settle(sent, path, clock.now(), read),
  });

  const tell = (changed: Path[]) => {
    for (const watcher of watchers) watcher(changed);
  };

  /** Others hear of a change only when it is on disk. */
  const commit = (work: () => NodeChange[]) => {
    const changes = database.transaction(work).immediate();
    if (changes.length) tell(changes.map(({ path }) => path));
  };

  const write = (changes: NodeChange[]) =>
    commit(() => {
      changes.forEach(put);
      return changes;
    });

  return {
    read,
    tellAll: () => tell([[]]),
    settle: settleNode,
    write,
    watch: watcher => void watchers.push(watcher),
    farewells: createFarewells(database, (writes, done) =>
      commit(() => {
        const changes = writes.map(({ path, sent }) => {
          const change = settleNode(path, sent);
          put(change);
          return change;
        });
        done();
        return changes;
      }),
    ),
  };
};

interface Row {
  path: string;
  value: string;
}

const grow = (rows: Row[], depth: number): Branch => {
  const root = newBranch();
  for (const row of rows) {
    const keys = row.path.split('/').slice(depth);
    const last = keys.pop() ?? '';
    let branch = root;
    for (const key of keys) branch = (branch[key] ??= newBranch()) as Branch;
    branch[last] = JSON.parse(row.value) as Tree;
  }
  return root;
};

function* leaves(key: string, value: Tree): Generator<[string, Tree]> {
  if (typeof value !== 'object' || value === null) {
    yield [key, value];
    return;
  }
  for (const [child, inner] of Object.entries(value)) yield* leaves(key ? `${key}/${child}` : child, inner);
}
