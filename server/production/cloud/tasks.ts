import { JOBS } from '../../../src/core/paths';
import { MINUTE } from '../../../src/core/time';
import type { Cloud } from '../../operations/cloud';
import { watchWrites } from '../watchWrites';

interface Task {
  /** Of the job's document. */
  path: string;
  at: Date;
}

/**
 * The schedule looks for jobs once a minute. What is due before its next look is told to the task queue as well, right
 * after the transaction that has planned it. A task that gets lost costs no more than that minute.
 */
export const withTasks = (cloud: Cloud, enqueue: (task: Task) => Promise<unknown>): Cloud =>
  watchWrites(cloud, async writes => {
    const tasks = new Map<string, Task>();
    for (const { kind, path, data } of writes) {
      const at = data?.at;
      const isJob = kind === 'set' && path.startsWith(`${JOBS}/`);
      if (isJob && at instanceof Date && at.getTime() < Date.now() + MINUTE) tasks.set(path, { path, at });
    }
    const told = await Promise.allSettled([...tasks.values()].map(enqueue));
    for (const one of told)
      if (one.status === 'rejected') console.error('A job waits for the schedule:', one.reason);
  });
