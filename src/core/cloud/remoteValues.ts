import { httpsCallable } from 'firebase/functions';
import { storage } from '../../platform/storage';
import { getSyncTimestamp } from '../clock';
import type { FetchValues } from './remoteConfig';

const KEY = 'REMOTE_VALUES';

interface Kept {
  at: number;
  values: Record<string, string>;
}

/** The client's own part for this needs a database that only browsers have: the server reads the values for phones. */
export const fetchValues: FetchValues = async ({ functions }, take, { expiry, timeout }) => {
  const kept = JSON.parse((await storage.getItem(KEY)) ?? 'null') as Kept | null;
  if (kept) take(kept.values);
  if (kept && getSyncTimestamp().getTime() - kept.at < expiry) return;
  const ask = httpsCallable<void, Kept['values']>(functions, 'readSettings', { timeout });
  const { data: values } = await ask();
  take(values);
  await storage.setItem(KEY, JSON.stringify({ at: getSyncTimestamp().getTime(), values } satisfies Kept));
};
