import { queryObj } from '../../src/data/db/queryObj';
import { createLocalDb } from '../../src/data/local/localDb';
import { runTests } from './vitest';
import '../../src/data/local/tests/documents.test';
import '../../src/data/local/tests/listeners.test';
import '../../src/data/local/tests/open.test';
import '../../src/data/local/tests/queries.test';
import '../../src/data/local/tests/status.test';
import '../../src/data/local/tests/writes.test';

const tools = { createLocalDb, queryObj, runTests };
export type Tools = typeof tools;
Object.assign(globalThis, tools);
