import type { DocumentStore } from '../../store/documents';
import type { Write } from '../../store/documents/write';
import type { Access } from './access';
import { formatTime } from './wire';

/** Stores what a client wrote, if it may, and words the answer. */
export const commitWrites = (store: DocumentStore, access: Access, writes: Write[], first?: () => void) => {
  const { time, results } = store.commit(writes, {
    first,
    each: (write, before, after) => access.checkWrite(write, before, after),
    then: changes => access.follow(writes, changes),
  });
  return {
    commitTime: formatTime(time),
    writeResults: results.map(({ updated, transforms }) => ({
      ...(updated === undefined ? {} : { updateTime: formatTime(updated) }),
      ...(transforms.length ? { transformResults: transforms } : {}),
    })),
  };
};
