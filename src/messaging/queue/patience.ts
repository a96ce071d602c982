import { BaseError } from '../../core/errors';

/** Waits for one answer at a time. One that is late, or given up, counts as a lost connection. */
export const createPatience = () => {
  let giveUp = () => {};
  return {
    wait: async (answer: Promise<unknown>, limit: number) => {
      const lost = new Promise<never>((_, reject) => {
        giveUp = () => reject(new BaseError('No answer came', 'deadline-exceeded'));
      });
      const timer = setTimeout(giveUp, limit);
      try {
        await Promise.race([answer, lost]);
      } finally {
        clearTimeout(timer);
      }
    },
    giveUp: () => giveUp(),
  };
};
