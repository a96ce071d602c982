import { basename } from 'node:path';
import { afterAll, afterEach, expect, inject } from 'vitest';
import type { TestSwitches } from '../../server/options';
import { openWorld, type World } from './world';

export type { User } from './user';
export { DESKTOP, PHONE, type World } from './world';

declare module 'vitest' {
  interface ProvidedContext {
    pageFolder: string;
  }
}

/** The world of one journey file; it ends with the file. `await startWorld()` stands at the top of the file. */
export const startWorld = async (test?: Partial<TestSwitches>): Promise<World> => {
  const journey = basename(expect.getState().testPath ?? 'journey', '.journey.ts');
  const world = await openWorld({ journey, pageFolder: inject('pageFolder'), test });
  // On another machine nobody can look.
  afterEach(async ({ task }) => {
    if (task.result?.state === 'fail') console.log(await world.describe());
  });
  afterAll(() => world.close());
  return world;
};
