import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { GroupedType } from '../../src/core/groupedTypes';
import { generateFirestoreId } from '../../src/core/ids';
import { openHostData } from '../hostData';
import type { Call, Data } from './cloud';
import { direct, grouped } from './index';

/**
 * Operations without HTTP, over a data folder of their own. Every transaction runs twice and its first result is
 * dropped, as the real service may do: an operation that cannot bear it fails here.
 */
export const openTestPeople = () => {
  const folder = mkdtempSync(join(tmpdir(), 'zund-'));
  const clock = { now: Date.now };
  const host = openHostData(folder, { now: () => clock.now(), rehearse: () => true });
  const { cloud } = host;

  const run = async (uid: string, name: GroupedType | 'sendMessage' | 'sendFeedback', args: object = {}) => {
    const operation = grouped[name] ?? direct[name];
    if (!operation) throw new Error(`There is no operation ${name}`);
    const call: Call = { cloud, uid, now: () => new Date(clock.now()), id: generateFirestoreId, isDev: true };
    // What is absent arrives as null.
    const sent = JSON.stringify(args, (_, value: unknown) => value ?? null);
    return operation(call, JSON.parse(sent) as Data);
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

  return {
    ...host,
    folder,
    /** A test may put another in the place of `now`. */
    clock,
    run,
    signUp,
    setUp,
    /** Active users, whose ids are their names. */
    join: async (...names: string[]) => {
      for (const name of names) {
        signUp(name);
        await setUp(name);
      }
    },
    close: () => {
      host.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
};
