import type { FetchValues } from './remoteConfig';

/** By a part of the client that is loaded only then. It keeps the values itself. */
export const fetchValues: FetchValues = async ({ app }, take, { expiry, timeout }) => {
  const { ensureInitialized, fetchAndActivate, getAll, getRemoteConfig } = await import(
    'firebase/remote-config'
  );
  const config = getRemoteConfig(app);
  const takeAll = () =>
    take(Object.fromEntries(Object.entries(getAll(config)).map(([key, value]) => [key, value.asString()])));
  config.settings = { minimumFetchIntervalMillis: expiry, fetchTimeoutMillis: timeout };
  await ensureInitialized(config);
  takeAll();
  await fetchAndActivate(config);
  takeAll();
};
