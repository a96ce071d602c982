import { addTables, type Database } from './database';

/** Server time in whole milliseconds. It names commits, so no two of them ever share one. */
export interface Clock {
  /** For everything that is no commit. */
  now(): number;
  /** The time of the commit in progress: call it once, inside its transaction. */
  next(): number;
  /** The newest commit. */
  last(): number;
}

/**
 * The newest time lies in the file and changes with the commit that it names. So it rises across restarts,
 * with a machine clock that was set back, and beside another process that writes to the same file.
 */
export const createClock = (database: Database, read: () => number = Date.now): Clock => {
  // Not 0: a listener of the cloud client waits for ever when the time of its first answer is 0.
  addTables(database, 'clock', ['create table clock (time integer not null); insert into clock values (1)']);
  const last = database.prepare('select time from clock').pluck();
  const store = database.prepare('update clock set time = ?');
  const clock: Clock = {
    now: () => Math.floor(read()),
    last: () => last.get() as number,
    next: () => {
      const time = Math.max(clock.now(), clock.last() + 1);
      store.run(time);
      return time;
    },
  };
  return clock;
};
