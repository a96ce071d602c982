import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { GroupedType } from '../../src/core/groupedTypes';
import { generateFirestoreId } from '../../src/core/ids';
import { openHostData } from '../hostData';
import { createAccess } from '../protocols/documents/access';
import { commitWrites } from '../protocols/documents/commit';
import { toPlain } from '../store/documents/plain';
import type { Call, Data } from './cloud';
import * as operations from './index';
import { createJobRunner, type Work } from './jobRunner';
import { createFollow } from './localFollowUps';
import { writeUpdate } from './localWrites';
import { changes } from './records';
import { openTestCloud, type TestCloud } from './testCloud';

/**
 * Operations without HTTP, over a data folder of their own. Every transaction runs twice and its first result is
 * dropped, as the real service may do: an operation that cannot bear it fails here. So does, at the end, one that has
 * stored a document which no device would ever hear of.
 */
export const openTestPeople = (work: Partial<Work> = {}, chosen?: TestCloud) => {
  const folder = mkdtempSync(join(tmpdir(), 'zund-'));
  const clock = { now: Date.now };
  const host = openHostData(folder, { now: () => clock.now(), rehearse: () => true, isTest: () => true });
  const { cloud, close: closeCloud } = openTestCloud(host, chosen);
  const unheard = new Set<string>();
  const call: Call = {
    cloud,
    uid: '',
    now: () => new Date(clock.now()),
    id: generateFirestoreId,
    isDev: true,
  };
  let running = 0;
  host.documents.watch(({ time, changes }) => {
    for (const { path, after } of changes) {
      const { _deleted, _savedAt, updatedAt } = after ? toPlain(after.fields) : {};
      // Devices resume after the one, for messages after the other.
      const isNew = [_savedAt, updatedAt].some(at => at instanceof Date && at.getTime() === time);
      const isHeard = typeof _deleted === 'boolean' && _savedAt instanceof Date && isNew;
      if (running && after && !isHeard) unheard.add(path);
    }
  });

  const run = async (
    uid: string,
    name: GroupedType | 'readSettings' | 'sendMessage' | 'sendFeedback',
    args: object = {},
  ) => {
    const operation = operations.grouped[name] ?? operations.direct[name];
    if (!operation) throw new Error(`There is no operation ${name}`);
    // What is absent arrives as null.
    const sent = JSON.stringify(args, (_, value: unknown) => value ?? null);
    running++;
    try {
      return await operation({ ...call, uid }, JSON.parse(sent) as Data);
    } finally {
      running--;
    }
  };

  const follow = createFollow(host.documents, operations.followUps);
  /** What the app writes without an operation: under the access rules, and with what the server adds to it. */
  const write = (uid: string, path: string, data: Data) => {
    const access = createAccess({ guard: host.rules, follow, verify: () => ({ uid }) }, uid);
    running++;
    try {
      commitWrites(host.documents, access, [writeUpdate(path, changes(data))]);
    } finally {
      running--;
    }
  };

  const failures: unknown[] = [];
  const jobs = createJobRunner({ ...operations, ...work }, call, error => failures.push(error));
  /** Does all work for later that is due `after` so many milliseconds from now, and fails with the first of its failures. */
  const runJobs = async (after = 0) => {
    const { now } = clock;
    clock.now = () => now() + after;
    running++;
    try {
      await jobs.run();
    } finally {
      running--;
    }
    if (failures.length) throw failures.splice(0)[0];
  };

  /** An account as it is right after the sign-up; its id is the name. */
  const signUp = (name: string, emailVerified = true) =>
    host.accounts.save({
      uid: name,
      email: `${name}@example.org`,
      emailVerified,
      disabled: false,
      identities: [],
      createdAt: 0,
      lastLoginAt: 0,
      sessionsSince: 0,
    });
  const setUp = (name: string, changes: object = {}) =>
    run(name, 'USER_INITIAL_SETUP', {
      name,
      username: name,
      terms: true,
      version: '1.0.0',
      locale: 'en',
      ...changes,
    });

  const end = () => {
    host.close();
    rmSync(folder, { recursive: true, force: true });
    if (unheard.size) throw new Error(`Stored without _deleted or a new time: ${[...unheard].join(', ')}`);
  };

  return {
    ...host,
    cloud,
    folder,
    /** A test may put another in the place of `now`. */
    clock,
    run,
    write,
    runJobs,
    signUp,
    setUp,
    /** Active users, whose ids are their names. */
    join: async (...names: string[]) => {
      for (const name of names) {
        signUp(name);
        await setUp(name);
      }
    },
    close: (): Promise<void> | void => closeCloud()?.then(end) ?? end(),
  };
};
