import { createQueue } from '../core/queue';

/** One queue for each key: tasks of one chat run one after the other, those of different chats side by side. */
export const createTurns = () => {
  const queues = new Map<string, { run: ReturnType<typeof createQueue>; open: number }>();
  return async <T>(key: string, task: () => Promise<T>): Promise<T> => {
    const queue = queues.get(key) ?? { run: createQueue(), open: 0 };
    queues.set(key, queue);
    queue.open++;
    try {
      return await queue.run(task);
    } finally {
      queue.open--;
      if (!queue.open) queues.delete(key);
    }
  };
};

/** For whoever reads messages of a chat and then writes them: what another has changed meanwhile would be undone. */
export const inMessagesTurn = createTurns();
