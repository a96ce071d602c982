import { signOut } from 'firebase/auth';
import { waitForPendingWrites } from 'firebase/firestore';
import firebase from '../../core/cloud';
import { getFirestore, resetFirestore } from '../../core/cloud/data';
import { internalError } from '../../core/errors';
import { persistor, resetStore } from '../../core/store';
import { resetSyncData } from '../../core/syncData';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { stopAllRefCaches } from '../../data/app/userCaches';
import { localDbRegistry, resetLocalDbs } from '../../data/local/registry';
import { forgetAllDrafts } from '../../messaging/chats/drafts';
import { finishSending } from '../../messaging/queue/waiting';
import { connection } from '../../platform/connection';
import { unregisterCurrentNotificationToken } from '../notifications/device';

/** Milliseconds. */
const waits = {
  /** For the server to take what the user has written. */
  sending: 3 * SECOND,
  /** For what the screens had still under way. */
  settling: SECOND / 2,
  /** For the databases of this device: until they are empty, they take nothing from the next user. */
  emptying: 30 * SECOND,
  /** No other step may hold the user up for longer; without a network some would for ever. */
  step: 1.5 * SECOND,
};

const withLimit = (work: Promise<unknown>, limit = waits.step) => Promise.race([work, wait(limit)]);

/** What is followed outlives its screens for a while, and is written into the databases. */
const stopFollowing = () => {
  stopAllRefCaches();
  for (const localDb of localDbRegistry.getAll()) localDb.stopRefCaches();
};

const commonLogout = async () => {
  stopFollowing();
  await withLimit(unregisterCurrentNotificationToken());
  await wait(waits.settling);
};

const run = async (context: string, step: () => Promise<unknown>) => {
  try {
    await step();
  } catch (error) {
    internalError(error, context);
  }
};

/**
 * The device and its push token are given up while the user may still write there; the sign-out comes last. Where another
 * tab has emptied the databases, somebody else may be writing into them by now.
 */
const remove = async (isEmptied: boolean) => {
  const leavingId = firebase.auth().currentUser?.uid;
  await run('logout commonLogout', commonLogout);
  resetSyncData();
  await run('logout forgetAllDrafts', forgetAllDrafts);
  if (!isEmptied) await run('logout resetDb', () => withLimit(resetLocalDbs(), waits.emptying));
  resetStore();
  // The page may be closed at any moment.
  await withLimit(persistor.flush());
  await run('logout resetFirestore', () => withLimit(resetFirestore()));
  // In another tab the next user may have signed in by now.
  if (leavingId && firebase.auth().currentUser?.uid === leavingId) {
    await run('logout firebase signOut', () => signOut(firebase.auth()));
  }
};

const send = async () => {
  if (!firebase.auth().currentUser || !(await connection.isConnected())) return;
  const { sending } = waits;
  await Promise.all([finishSending(sending), withLimit(waitForPendingWrites(getFirestore()), sending)]);
};

// Neither fails: what can't be sent or removed must not keep the user in.
export const sendRest = () => run('logout sendRest', send);
export const removeUser = ({ isEmptied = false } = {}) => run('logout error', () => remove(isEmptied));
