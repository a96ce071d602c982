import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import { expect } from 'vitest';
import { findIndexes, type Index, type IndexFile, withIndex } from '../server/production/generate/indexes';
import { asked } from '../server/store/documents/asked';
import * as paths from '../src/core/paths';

// Our own server answers every query, a real project only those for which it was given an index. So each test notes what
// app and operations ask, and fails when the project's file lacks the index. `RECORD_INDEXES=1` in front of the command
// adds it instead.

const FILE = 'server/production/indexes.json';
const COLLECTIONS = new Set<string>(Object.values(paths));
/** These tests ask what nobody else does. */
const MADE_UP = /\/(src\/data|server\/protocols|server\/store)\//;

const read = () => JSON.parse(readFileSync(FILE, 'utf8')) as IndexFile;

const known = read();
const missing = new Set<string>();

/** Others record at the same time: each query looks anew, so what one of them overwrites comes back. */
const record = (index: Index) => {
  const stored = read();
  const file = withIndex(stored, index);
  if (file === stored) return;
  writeFileSync(`${FILE}.${process.pid}`, `${JSON.stringify(file, null, 2)}\n`);
  renameSync(`${FILE}.${process.pid}`, FILE);
};

asked.tell = query => {
  if (!COLLECTIONS.has(query.collection ?? '') || MADE_UP.test(expect.getState().testPath ?? '')) return;
  for (const index of findIndexes(query)) {
    if (process.env.RECORD_INDEXES) record(index);
    else if (withIndex(known, index) !== known) missing.add(JSON.stringify(index));
  }
};

export const checkIndexes = () => {
  const list = [...missing].join('\n');
  missing.clear();
  if (!list) return;
  throw new Error(
    `A real project has no index for these queries. If the app or an operation asks them, run this test once with RECORD_INDEXES=1:\n${list}`,
  );
};
