import type { FirebaseApp } from 'firebase/app';
import { isDev } from '../env';
import { readSetting, type Setting } from '../remoteSetting';
import { MINUTE } from '../time';

const FETCH_EXPIRY = isDev ? 0 : 12 * 60 * MINUTE;
/** The start of the app waits for the answer, though not as long as this. */
const FETCH_TIMEOUT = 10_000;

const absent = readSetting();

/** Without given values the project is asked, by a part of the client that is loaded only then. */
export const createRemoteConfig = (app: FirebaseApp, given?: Record<string, string>) => {
  let values: Record<string, Setting> = Object.fromEntries(
    Object.entries(given ?? {}).map(([key, text]) => [key, readSetting(text)]),
  );
  const listeners = new Set<() => void>();
  const take = (next: typeof values) => {
    values = next;
    for (const listener of listeners) listener();
  };
  return {
    getValue: (key: string) => (Object.hasOwn(values, key) && values[key]) || absent,
    getAll: () => values,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    /** Until it ends, and when it fails, the values of an earlier run are in force. */
    async fetch() {
      if (given) return;
      const { ensureInitialized, fetchAndActivate, getAll, getRemoteConfig } = await import(
        'firebase/remote-config'
      );
      const config = getRemoteConfig(app);
      config.settings = { minimumFetchIntervalMillis: FETCH_EXPIRY, fetchTimeoutMillis: FETCH_TIMEOUT };
      await ensureInitialized(config);
      take(getAll(config));
      await fetchAndActivate(config).catch(() => false);
      take(getAll(config));
    },
  };
};
export type RemoteConfig = ReturnType<typeof createRemoteConfig>;
