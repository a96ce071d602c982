/*
 * Wraps a cloud so that the writes of each transaction are noted on their way through and handed
 * to `follow` once it has succeeded.
 */
import type { Cloud, Data } from '../operations/cloud';

interface Write {
  kind: 'set' | 'update' | 'remove';
  path: string;
  data?: Data;
}

/** After each transaction `follow` gets what it has written, before the operation goes on. */
export const watchWrites = (cloud: Cloud, follow: (writes: Write[]) => Promise<unknown>): Cloud => ({
  ...cloud,
  transaction: async run => {
    let writes: Write[] = [];
    const result = await cloud.transaction(transaction => {
      // Should the function be run again, the writes of the earlier attempt must not be reported
      // too.
      writes = [];
      return run({
        ...transaction,
        set: (path, data, merge) => {
          writes.push({ kind: 'set', path, data });
          transaction.set(path, data, merge);
        },
        update: (path, data) => {
          writes.push({ kind: 'update', path, data });
          transaction.update(path, data);
        },
        remove: path => {
          writes.push({ kind: 'remove', path });
          transaction.remove(path);
        },
      });
    });
    // A failed transaction never gets here. A rejection of `follow` reaches the caller, although
    // the writes are already stored.
    await follow(writes);
    return result;
  },
});
