import { onAuthStateChanged } from 'firebase/auth';
import firebase from '../../core/cloud';
import { catchInternalError } from '../../core/errors';
import { registerHost } from '../../core/host';
import { tryLater } from '../../core/persist';
import { getUserId, persistor } from '../../core/store';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { reloadOutdatedPage } from '../../platform/outdatedPage';
import { resetModalQueue } from '../../ui/modal/modalQueue';
import { getNavigation } from '../navigation/container';
import { TEMPLATE_ROUTE_APP, TEMPLATE_ROUTE_LOADING } from '../navigation/linking';
import { loadSignedIn } from '../navigation/loadSignedIn';
import { showRootRoute } from '../navigation/remount';

/** For the screens to close and their listeners to end. */
const CLOSING = SECOND;
const OPENING = SECOND / 2;

/** Longer than a logout takes. */
const PATIENCE = 40 * SECOND;

/**
 * Who leaves in another tab. All that is stored for them goes from under this one before it hears of the sign-out: what
 * fails here meanwhile concerns nobody either.
 */
let leavingElsewhere: string | undefined;
/** Of the databases that this tab has shut for that. */
let openLocalDbs: (() => void) | undefined;
const otherTabs =
  typeof window !== 'undefined' && typeof BroadcastChannel !== 'undefined'
    ? new BroadcastChannel('logout')
    : undefined;

const openFirstPage = async (triesBefore = 0) => {
  if (!(await reloadOutdatedPage('/'))) tryLater(() => void openFirstPage(triesBefore + 1), triesBefore);
};

/** For a tab whose user has left in another one, where somebody else has come: all that is stored is theirs. */
export const startAfresh = () => {
  persistor.pause();
  showRootRoute(TEMPLATE_ROUTE_LOADING);
  return openFirstPage();
};

const replaceApp = async () => {
  const leavingId = getUserId();
  const { sendRest, removeUser } = await loadSignedIn();
  resetModalQueue();
  showRootRoute(TEMPLATE_ROUTE_LOADING);
  await wait(CLOSING);
  const presentId = firebase.auth().currentUser?.uid;
  if (presentId && leavingId && presentId !== leavingId) return startAfresh();
  await sendRest();
  if (presentId) otherTabs?.postMessage(presentId);
  await removeUser({ isEmptied: !presentId && !!leavingElsewhere && leavingElsewhere === leavingId });
  await wait(OPENING);
  openLocalDbs?.();
  showRootRoute(TEMPLATE_ROUTE_APP);
  return undefined;
};

let running: Promise<void> | undefined;
registerHost({ isLeaving: () => !!running || (!!leavingElsewhere && leavingElsewhere === getUserId()) });

/**
 * Takes the whole app down, removes all that belongs to the user from this device, and brings the app back. A ban, a
 * deleted account and the user may ask for it at once: they share one run.
 */
export const logout = async () => {
  if (!running && !getNavigation()) throw new Error('The app is not open yet');
  running ??= replaceApp().finally(() => {
    running = undefined;
    leavingElsewhere = undefined;
    openLocalDbs = undefined;
  });
  return running;
};

const waitForSignOut = (userId: string) =>
  new Promise<void>(resolve => {
    const stop = onAuthStateChanged(firebase.auth(), user => {
      if (user?.uid === userId) return;
      setTimeout(() => stop());
      resolve();
    });
  });

/** This tab closes at once: what it went on storing, whoever comes next would find. */
const followOut = async (userId: string) => {
  const { shutLocalDbs } = await loadSignedIn();
  openLocalDbs = shutLocalDbs();
  showRootRoute(TEMPLATE_ROUTE_LOADING);
  await Promise.race([waitForSignOut(userId), wait(PATIENCE)]);
  // The other tab may have been closed too soon: then this one does the rest.
  if (firebase.auth().currentUser?.uid === userId) openLocalDbs();
  await logout();
};

otherTabs?.addEventListener('message', ({ data }: MessageEvent<string>) => {
  if (data !== getUserId() || data === leavingElsewhere) return;
  leavingElsewhere = data;
  if (!running) followOut(data).catch(catchInternalError('logout in another tab'));
});
