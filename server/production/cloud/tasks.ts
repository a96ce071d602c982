import { JOBS } from '../../../src/core/paths';
import { MINUTE } from '../../../src/core/time';
import type { Cloud } from '../../operations/cloud';

export interface Task {
  /** Of the job's document. */
  path: string;
  at: Date;
}

/**
 * The schedule looks for jobs once a minute. What is due before its next look is told to the task queue as well, right
 * after the transaction that has planned it. A task that gets lost costs no more than that minute.
 */
export const withTasks = (
  cloud: Cloud,
  enqueue: (task: Task) => Promise<unknown>,
  now: () => number = Date.now,
): Cloud => ({
  ...cloud,
  transaction: async run => {
    const tasks = new Map<string, Task>();
    const result = await cloud.transaction(transaction => {
      tasks.clear();
      return run({
        ...transaction,
        set: (path, data, merge) => {
          const { at } = data;
          if (path.startsWith(`${JOBS}/`) && at instanceof Date && at.getTime() < now() + MINUTE)
            tasks.set(path, { path, at });
          transaction.set(path, data, merge);
        },
      });
    });
    const told = await Promise.allSettled([...tasks.values()].map(enqueue));
    for (const one of told)
      if (one.status === 'rejected') console.error('A job waits for the schedule:', one.reason);
    return result;
  },
});
