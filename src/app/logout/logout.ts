import firebase from '../../core/cloud';
import { registerHost } from '../../core/host';
import { getUserId } from '../../core/store';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { resetModalQueue } from '../../ui/modal/modalQueue';
import { getNavigation } from '../navigation/container';
import { TEMPLATE_ROUTE_APP, TEMPLATE_ROUTE_LOADING } from '../navigation/linking';
import { loadSignedIn } from '../navigation/loadSignedIn';

/** For the screens to close and their listeners to end. */
const CLOSING = SECOND;
const OPENING = SECOND / 2;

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

const replaceApp = async (navigation: NonNullable<ReturnType<typeof getNavigation>>) => {
  const { sendRest, removeUser } = await loadSignedIn();
  resetModalQueue();
  navigation.resetRoot({ index: 0, routes: [{ name: TEMPLATE_ROUTE_LOADING }] });
  await wait(CLOSING);
  await sendRest();
  const leavingId = firebase.auth().currentUser?.uid;
  if (leavingId) otherTabs?.postMessage(leavingId);
  await removeUser();
  await wait(OPENING);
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
