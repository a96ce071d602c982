/**
 * Writes to realtime nodes that the server decides on. Its answer to a question that was asked before one of them knows
 * nothing of it: the write lies over what such an answer says.
 */
import get from 'lodash/get';
import type { LocalDb } from '../local/types';
import type { NodeWrite } from './unsentNodes';

/** Each with its path, in the order in which they were made. */
type Writes = Map<NodeWrite, string>;

interface Underway {
  writes: Writes;
  /** For each question without an answer those that were underway since it was asked. */
  questions: Set<Writes>;
}

const databases = new WeakMap<LocalDb, Underway>();

const getUnderway = (localDb: LocalDb) => {
  const underway = databases.get(localDb) ?? { writes: new Map(), questions: new Set() };
  databases.set(localDb, underway);
  return underway;
};

export const addWrite = (localDb: LocalDb, path: string, write: NodeWrite) => {
  const { writes, questions } = getUnderway(localDb);
  for (const each of [writes, ...questions]) each.set(write, path);
};

export const endWrite = (localDb: LocalDb, write: NodeWrite, isRefused: boolean) => {
  const { writes, questions } = getUnderway(localDb);
  for (const each of [writes, ...(isRefused ? questions : [])]) each.delete(write);
};

/** But for a number that another device has passed. */
const checkLiesOver = (answer: unknown, path: string, at: string, { value, onlyUp }: NodeWrite) => {
  if (path.startsWith(`${at}/`)) return true;
  if (path !== at && !at.startsWith(`${path}/`)) return false;
  const known: unknown = path === at ? answer : get(answer, at.slice(path.length + 1).split('/'));
  return !onlyUp || typeof known !== 'number' || known < Number(value);
};

const findOver = (writes: Writes, path: string, value: unknown) =>
  Array.from(writes, ([write, at]) => ({ write, at })).filter(({ write, at }) =>
    checkLiesOver(value, path, at, write),
  );

/**
 * The same of what the server tells by itself. There the client puts its own writes in, but for numbers that wait for their
 * turn.
 */
export const findRaised = (localDb: LocalDb, path: string, value: unknown) =>
  findOver(getUnderway(localDb).writes, path, value).filter(({ write }) => write.onlyUp);

/** What the server says of a node, and the writes that lie over it. */
export const askServer = async (localDb: LocalDb, path: string, ask: () => Promise<unknown>) => {
  const { writes, questions } = getUnderway(localDb);
  const since: Writes = new Map(writes);
  questions.add(since);
  try {
    const value = await ask();
    return { value, later: findOver(since, path, value) };
  } finally {
    questions.delete(since);
  }
};
