import { signOut } from 'firebase/auth';
import { waitForPendingWrites } from 'firebase/firestore';
import firebase, { resetFirestore } from '../../core/cloud';
import { internalError } from '../../core/errors';
import { registerHost } from '../../core/host';
import { getUserId, persistor, resetStore } from '../../core/store';
import { resetSyncData } from '../../core/syncData';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { stopAllRefCaches } from '../../data/app/userCaches';
import { resetLocalDbs } from '../../data/local/registry';
import { forgetAllDrafts } from '../../messaging/chats/drafts';
import { finishSending } from '../../messaging/queue/waiting';
import { connection } from '../../platform/connection';
import { resetModalQueue } from '../../ui/modal/modalQueue';
import { getNavigation } from '../navigation/container';
import { TEMPLATE_ROUTE_APP, TEMPLATE_ROUTE_LOADING } from '../navigation/linking';
import { unregisterCurrentNotificationToken } from '../notifications/device';

/** Milliseconds. */
const logoutWaits = {
  /** For the server to take what the user has written. */
  sending: 3 * SECOND,
  /** For the screens to close and their listeners to end. */
  closing: SECOND,
  /** For what they had still under way. */
  settling: SECOND / 2,
  opening: SECOND / 2,
  /** For the databases of this device: until they are empty, they take nothing from the next user. */
  emptying: 30 * SECOND,
  /** No other step may hold the user up for longer; without a network some would for ever. */
  step: 1.5 * SECOND,
};

const withLimit = (work: Promise<unknown>, limit = logoutWaits.step) => Promise.race([work, wait(limit)]);

export const commonLogout = async () => {
  stopAllRefCaches();
  await withLimit(unregisterCurrentNotificationToken());
  await wait(logoutWaits.settling);
};

const run = async (context: string, step: () => Promise<unknown>) => {
  try {
    await step();
  } catch (error) {
    internalError(error, context);
  }
};

/**
 * Who leaves in another tab. All that is stored for them goes from under this one before it hears of the sign-out: what
 * fails here meanwhile concerns nobody either.
 */
let leavingElsewhere: string | undefined;
const otherTabs =
  typeof window !== 'undefined' && typeof BroadcastChannel !== 'undefined'
    ? new BroadcastChannel('logout')
    : undefined;
otherTabs?.addEventListener('message', ({ data }: MessageEvent<string>) => {
  leavingElsewhere = data;
});

/** The device and its push token are given up while the user may still write there; the sign-out comes last. */
const removeUser = async () => {
  const leavingId = firebase.auth().currentUser?.uid;
  if (leavingId) otherTabs?.postMessage(leavingId);
  await run('logout commonLogout', commonLogout);
  resetSyncData();
  await run('logout forgetAllDrafts', forgetAllDrafts);
  await run('logout resetDb', () => withLimit(resetLocalDbs(), logoutWaits.emptying));
  resetStore();
  // The page may be closed at any moment.
  await withLimit(persistor.flush());
  await run('logout resetFirestore', () => withLimit(resetFirestore()));
  // In another tab the next user may have signed in by now.
  if (leavingId && firebase.auth().currentUser?.uid === leavingId) {
    await run('logout firebase signOut', () => signOut(firebase.auth()));
  }
};

const sendRest = async () => {
  if (!firebase.auth().currentUser || !(await connection.isConnected())) return;
  const { sending } = logoutWaits;
  await Promise.all([finishSending(sending), withLimit(waitForPendingWrites(firebase.firestore()), sending)]);
};

const replaceApp = async (navigation: NonNullable<ReturnType<typeof getNavigation>>) => {
  resetModalQueue();
  navigation.resetRoot({ index: 0, routes: [{ name: TEMPLATE_ROUTE_LOADING }] });
  await wait(logoutWaits.closing);
  await run('logout sendRest', sendRest);
  await run('logout error', removeUser);
  await wait(logoutWaits.opening);
  navigation.resetRoot({ index: 0, routes: [{ name: TEMPLATE_ROUTE_APP }] });
};

let running: Promise<void> | undefined;
registerHost({ isLeaving: () => !!running || (!!leavingElsewhere && leavingElsewhere === getUserId()) });

/**
 * Takes the whole app down, removes all that belongs to the user from this device, and brings the app back. A ban, a
 * deleted account and the user may ask for it at once: they share one run.
 */
export const logout = async () => {
  const navigation = getNavigation();
  if (!running && !navigation) throw new Error('The app is not open yet');
  running ??= replaceApp(navigation as NonNullable<typeof navigation>).finally(() => {
    running = undefined;
    leavingElsewhere = undefined;
  });
  return running;
};
