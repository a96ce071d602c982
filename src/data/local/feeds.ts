/** Live readings of the database: each reads again after a write that may concern it, and reports what is new. */
import { wait } from '../../core/wait';
import type { DocChange } from '../db/doc';
import { isSharedPath } from './kept';
import type { OnError, Release } from './types';

interface Feed<T> {
  path: string;
  /** False when the change cannot alter what is read. */
  isConcerned?: (change: DocChange) => boolean;
  /** Gives `last` back, or the same parts of it, where nothing changed. */
  read(last: T | undefined): Promise<T>;
  isSame(last: T, next: T): boolean;
  /** What an emptied database holds. */
  empty: T;
  /** Milliseconds between two readings, where each brings much work. */
  pause?: number;
  report(value: T, last: T | undefined): void;
  onError: OnError;
}

interface Follower {
  notify(path: string, changes?: DocChange[]): void;
  clear(): void;
}

export interface Feeds {
  follow<T>(feed: Feed<T>): Release;
  /** Called after each write, whatever it changed, and when the database was emptied. */
  watch(onWrite: () => void, onClear: () => void): Release;
  /** Without changes there were too many to name, or they came from elsewhere: everything may be different. */
  notify(path: string, changes?: DocChange[]): void;
  /** Everybody reads again. */
  refresh(): void;
  /** The database was emptied. */
  clear(): void;
}

const EVERY_PATH = '';

const createFollower = <T>(feed: Feed<T>, isOver: () => boolean): Follower => {
  let last: T | undefined;
  let isReading = false;
  let isOld = false;
  let clears = 0;

  const take = (value: T) => {
    const before = last;
    if (isOver() || (before !== undefined && feed.isSame(before, value))) return;
    last = value;
    feed.report(value, before);
  };

  /** One reading at a time; whatever is written meanwhile needs one more, not one each. */
  const read = async () => {
    isOld = true;
    if (isReading) return;
    isReading = true;
    while (isOld && !isOver()) {
      isOld = false;
      const before = clears;
      try {
        const value = await feed.read(last);
        if (clears === before) take(value);
      } catch (error) {
        if (!isOver()) feed.onError(error);
      }
      if (feed.pause) await wait(feed.pause);
    }
    isReading = false;
  };
  void read();

  return {
    notify(path, changes) {
      if (path !== EVERY_PATH && !isSharedPath(feed.path, path)) return;
      if (!changes || changes.some(feed.isConcerned ?? (() => true))) void read();
    },
    clear() {
      clears++;
      take(feed.empty);
    },
  };
};

export const createFeeds = (): Feeds => {
  const followers = new Set<Follower>();
  const notify: Feeds['notify'] = (path, changes) => {
    for (const follower of followers) follower.notify(path, changes);
  };
  const add = (follower: Follower) => {
    followers.add(follower);
    return () => followers.delete(follower);
  };
  return {
    follow(feed) {
      let isOver = false;
      const remove = add(createFollower(feed, () => isOver));
      return () => {
        isOver = true;
        remove();
      };
    },
    watch(onWrite, onClear) {
      const remove = add({ notify: onWrite, clear: onClear });
      return () => void remove();
    },
    notify,
    refresh: () => notify(EVERY_PATH),
    clear() {
      for (const follower of followers) follower.clear();
    },
  };
};
