import { type ReactNode, startTransition, useEffect, useState } from 'react';
import { fetchRemoteConfig, loadAuth, startCloud } from '../../core/cloud';
import { getUserId, waitPersist } from '../../core/store';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { startTexts } from '../../i18n';
import { MissingServer } from './MissingServer';
import { getUserActive } from './userActive';

/** On a weak network an answer may take a minute. By then the app is open with what the device holds. */
const PATIENCE = 3 * SECOND;

/**
 * Who was signed in at the last visit sees what the device holds, while the service looks whether they still are. Who has
 * signed up in part goes on with that, and for all others the sign-in need not wait.
 */
const askWhoIsHere = async () => {
  await waitPersist();
  if (getUserId() && !getUserActive()) await loadAuth();
};

const askCloud = async () => {
  await startCloud();
  await Promise.race([Promise.all([fetchRemoteConfig(), askWhoIsHere()]), wait(PATIENCE)]);
};

/** Holds the app back until it knows its settings, who is signed in, and its language. A failure must not keep it closed. */
export function AppLoader({ children }: { children: ReactNode }) {
  const [isLoading, setLoading] = useState(true);
  useEffect(() => {
    // In short steps for who is signed in: the local database opens meanwhile, and its answers pass through the same thread.
    const open = () => (getUserActive() ? startTransition(() => setLoading(false)) : setLoading(false));
    Promise.all([startTexts(), askCloud()]).then(open, open);
  }, []);
  return isLoading ? <MissingServer /> : children;
}
