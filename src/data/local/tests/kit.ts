import { wait } from '../../../core/wait';
import { generateId } from '../../db/generateId';
import type { Mappings } from '../fieldMappings';
import { createLocalDb } from '../localDb';
import type { LocalDbOptions } from '../types';

// These tests run over each engine: in Node over the one of the test setup, in a browser over its worker.

export const MAPPINGS: Mappings = {
  messages: [
    { name: 'campaignId', type: 'string', isIndexed: true },
    { name: 'seq', type: 'number', isIndexed: true },
    { name: 'read', type: 'number', isIndexed: true },
    { name: 'sentAt', type: 'date', isIndexed: true },
    { name: 'text', type: 'string' },
    { name: 'members', type: 'json', isIndexed: true },
    { name: 'secret', type: 'boolean' },
    { name: 'protected.blocked', type: 'string' },
  ],
};

/** A database of its own for one test, with mapped messages; every other collection keeps its fields in the text. */
export const createTestDb = (options: Partial<LocalDbOptions> = {}) =>
  createLocalDb({
    name: `test ${generateId()}`,
    mappings: MAPPINGS,
    ...options,
    settings: { resetWaits: [0, 0, 0], ...options.settings },
  });

export const keysOf = (docs: ({ key: string } | undefined)[]) => docs.map(doc => doc?.key);

/** Waits for what a live reading brings about. */
export const until = async (isReached: () => unknown, what = 'it') => {
  const end = performance.now() + 5000;
  while (!isReached()) {
    if (performance.now() > end) throw new Error(`Waited in vain for ${what}`);
    await wait(1);
  }
};

/** Long enough for a report that should not come. */
export const pause = () => wait(30);
