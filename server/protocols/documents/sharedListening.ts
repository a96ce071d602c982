import type { DocumentStore } from '../../store/documents';
import type { Query, StoredDocument } from '../../store/documents/query';
import { createAudience } from './audience';
import type { Channel } from './channel';
import { formatTime } from './wire';

/** After a commit many clients ask the same question again, such as the newest messages of one chat. */
const shareResults = (store: DocumentStore) => {
  const answers = new Map<string, StoredDocument[]>();
  let time = 0;
  return (question: string, query: Query) => {
    const last = store.last();
    if (last !== time) answers.clear();
    time = last;
    const results = answers.get(question) ?? store.run(query);
    answers.set(question, results);
    return results;
  };
};

const MOST_BETWEEN_COMMITS = 999_999;

/**
 * A browser's tabs share one listener, and find what it brings by the time of its snapshot: what had the time of an
 * earlier one would be missing in them. So each has one of its own, counted in nanoseconds from the newest commit on.
 */
const createSnapshotTimes = () => {
  let newest = 0;
  let count = 0;
  return (time: number) => {
    count = time > newest ? 0 : Math.min(count + 1, MOST_BETWEEN_COMMITS);
    newest = Math.max(time, newest);
    return formatTime(time).replace('Z', `${String(count).padStart(6, '0')}Z`);
  };
};

/** What the listeners of all clients have in common. */
export const createShared = (store: DocumentStore) => ({
  runShared: shareResults(store),
  toSnapshotTime: createSnapshotTimes(),
  /** By the channels. */
  audience: createAudience<Channel>(),
});
export type Shared = ReturnType<typeof createShared>;
