/** Tells the readers of a database what was written, in this tab and in the others of the browser. */
import { catchInternalError } from '../../core/errors';
import type { DocChange } from '../db/doc';
import type { Connection } from './driver/types';
import { prepare } from './places';
import type { DatabaseHandle } from './types';

/** Without a path the database was emptied; without changes everything under the path may be different. */
export interface Notice {
  path?: string;
  changes?: DocChange[];
}

const forget = (db: DatabaseHandle) => {
  db.cacheListener.resetAll();
  db.cacheCountListener.resetAll();
};

const tellReaders = (db: DatabaseHandle, { path, changes }: Notice) => {
  if (path === undefined) {
    forget(db);
    prepare(db);
    db.feeds.clear();
  } else {
    db.cacheListener.registerChanges(path);
    db.cacheCountListener.registerChanges(path);
    db.feeds.notify(path, changes);
  }
};

const tell = (db: DatabaseHandle, connection: Connection | undefined, notice: Notice) => {
  tellReaders(db, notice);
  connection?.tell(notice);
};

export const announce = (db: DatabaseHandle, connection: Connection, path: string, changes?: DocChange[]) =>
  tell(db, connection, { path, changes });

/** Without a connection the file did not open, so nobody else has it open. */
export const announceReset = (db: DatabaseHandle, connection?: Connection) => tell(db, connection, {});

/** Another file takes the place of the one that was read. */
export const startOver = (db: DatabaseHandle) => {
  forget(db);
  prepare(db);
  db.close().then(db.feeds.refresh).catch(catchInternalError('notices startOver'));
};

/** What other tabs write. Without a notice one may have been missed. */
export const receive = (db: DatabaseHandle, notice?: Notice) => {
  if (notice) {
    tellReaders(db, notice);
    // An emptied database wants its tables given out again, and who still follows it what comes next.
    if (notice.path === undefined)
      db.close().then(db.feeds.refresh).catch(catchInternalError('notices close'));
  } else {
    forget(db);
    db.feeds.refresh();
  }
};
