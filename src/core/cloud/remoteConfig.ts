import type { FirebaseApp } from 'firebase/app';
import type { Functions } from 'firebase/functions';
import { isDev } from '../env';
import { createListeners } from '../listeners';
import { readSetting, type Setting } from '../remoteSetting';
import { MINUTE } from '../time';
import { fetchValues } from './remoteValues';

const LIMITS = {
  /** Younger values are not asked for again. */
  expiry: isDev ? 0 : 12 * 60 * MINUTE,
  /** The start of the app waits for the answer, though not as long as this. */
  timeout: 10_000,
};

interface Services {
  app: FirebaseApp;
  functions: Functions;
}

/** `take` is given the values of an earlier run, then those of now. */
export type FetchValues = (
  services: Services,
  take: (values: Record<string, string>) => void,
  limits: typeof LIMITS,
) => Promise<void>;

const absent = readSetting();

const readAll = (texts: Record<string, string>): Record<string, Setting> =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, readSetting(text)]));

/** Without given values the project is asked. */
export const createRemoteConfig = (services: Services, given?: Record<string, string>) => {
  let values = readAll(given ?? {});
  const { subscribe, tell } = createListeners();
  const take = (texts: Record<string, string>) => {
    values = readAll(texts);
    tell();
  };
  return {
    getValue: (key: string) => (Object.hasOwn(values, key) && values[key]) || absent,
    getAll: () => values,
    subscribe,
    /** Until it ends, and when it fails, the values of an earlier run are in force. */
    async fetch() {
      if (!given) await fetchValues(services, take, LIMITS);
    },
  };
};

export type RemoteConfig = ReturnType<typeof createRemoteConfig>;
