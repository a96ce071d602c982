/**
 * The values of the realtime nodes. There are no lists and no empty branches: a list is a branch with the
 * keys 0, 1, …, and null is the same as nothing.
 */
export type Tree = null | boolean | number | string | Branch;
export interface Branch {
  [key: string]: Tree;
}
export type Path = readonly string[];

/** What a client sent cannot be stored. */
export class InvalidNode extends Error {}

const MAX_DEPTH = 32;
const MAX_KEY_BYTES = 768;
const FORBIDDEN = /[.#$/[\]\p{Cc}]/u;

const checkKey = (key: string) => {
  if (!key || FORBIDDEN.test(key) || Buffer.byteLength(key) > MAX_KEY_BYTES) {
    throw new InvalidNode('A key is empty, too long or holds one of . # $ / [ ]');
  }
  return key;
};

export const parsePath = (text: string): Path => {
  const path = text.split('/').filter(Boolean).map(checkKey);
  if (path.length > MAX_DEPTH) throw new InvalidNode('The path is too deep');
  return path;
};

const isBranch = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** Has no prototype, so that every key is a plain one. */
export const newBranch = (): Branch => Object.create(null) as Branch;

/**
 * Turns what a client sent into a storable value: the server's time and increments are worked out,
 * lists become branches, priorities and empty branches vanish.
 */
export const settle = (sent: unknown, path: Path, now: number, stored: (path: Path) => Tree): Tree => {
  if (path.length > MAX_DEPTH) throw new InvalidNode('The value is too deep');
  if (sent === undefined || sent === null) return null;
  if (!isBranch(sent)) {
    if (typeof sent === 'string' || typeof sent === 'boolean' || Number.isFinite(sent)) return sent as Tree;
    throw new InvalidNode('Only texts, numbers, booleans and maps can be stored');
  }
  if ('.sv' in sent) return serverValue(sent['.sv'], now, () => stored(path));
  if ('.value' in sent) return settle(sent['.value'], path, now, stored);
  const branch = newBranch();
  let empty = true;
  for (const [key, child] of Object.entries(sent)) {
    if (key === '.priority') continue;
    const value = settle(child, [...path, checkKey(key)], now, stored);
    if (value === null) continue;
    branch[key] = value;
    empty = false;
  }
  return empty ? null : branch;
};

const serverValue = (kind: unknown, now: number, before: () => Tree): Tree => {
  if (kind === 'timestamp') return now;
  const by = isBranch(kind) ? kind.increment : undefined;
  if (typeof by !== 'number') throw new InvalidNode('Unknown server value');
  const old = before();
  return (typeof old === 'number' ? old : 0) + by;
};
