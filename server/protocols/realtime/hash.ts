import { createHash } from 'node:crypto';
import type { Tree } from '../../store/tree';

const digest = (text: string) => createHash('sha1').update(text).digest('base64');

/** The client compares its copy of a node with ours by this text; a transaction on an old copy is told so. */
export const hashTree = (value: Tree): string => {
  if (value === null) return '';
  if (typeof value === 'number') {
    const bytes = Buffer.alloc(8);
    bytes.writeDoubleBE(value);
    return digest(`number:${bytes.toString('hex')}`);
  }
  if (typeof value !== 'object') return digest(`${typeof value}:${String(value)}`);
  const children = Object.entries(value).sort(([a], [b]) => compareKeys(a, b));
  return digest(children.map(([key, child]) => `:${key}:${hashTree(child)}`).join(''));
};

/** Whole numbers of 32 bits come first, by value; all other keys follow as texts. */
const compareKeys = (a: string, b: string): number => {
  const x = wholeNumber(a);
  const y = wholeNumber(b);
  if (x !== undefined && y !== undefined) return x - y || a.length - b.length;
  if (x !== undefined || y !== undefined) return x !== undefined ? -1 : 1;
  return a < b ? -1 : 1;
};

const wholeNumber = (key: string): number | undefined => {
  if (!/^-?(0*)\d{1,10}$/.test(key)) return undefined;
  const number = Number(key);
  return number >= -(2 ** 31) && number < 2 ** 31 ? number : undefined;
};
