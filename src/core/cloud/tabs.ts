import { type Auth, onAuthStateChanged } from 'firebase/auth';

/**
 * Clearing the shared document cache silently ends the client of every other tab. So the tab that clears says so, the
 * others make themselves a new client, and their own logout, which follows at once, leaves the cache alone.
 */
export const watchOtherTabs = (auth: Auth, onCleared: () => Promise<void>) => {
  let cleared = false;
  if (typeof window === 'undefined' || typeof BroadcastChannel === 'undefined') {
    return { isCleared: () => false, tellCleared: () => undefined, close: () => undefined };
  }
  const channel = new BroadcastChannel(`documents-cleared-${auth.app.name}`);
  channel.onmessage = () => {
    cleared = true;
    onCleared().catch(() => undefined); // the client that failed to end is dead all the same
  };
  const unsubscribe = onAuthStateChanged(auth, user => {
    if (user) cleared = false;
  });
  return {
    /** True from another tab's clearing until the next sign-in. */
    isCleared: () => cleared,
    tellCleared: () => channel.postMessage(null),
    close: () => {
      unsubscribe();
      channel.close();
    },
  };
};
