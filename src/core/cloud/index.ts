import { onAuthStateChanged, type User } from 'firebase/auth';
import { useState, useSyncExternalStore } from 'react';
import { setServerOffset } from '../clock';
import { DYNAMIC_LINKS } from '../constants';
import { catchInternalError } from '../errors';
import { tryLater } from '../persist';
import { canStore, tellNothingIsStored } from '../storageCheck';
import { store, waitPersist } from '../store';
import { type Cloud, createCloud } from './createCloud';
import { type CloudSettings, loadCloudSettings } from './settings';

export * from './createCloud';
export type { LocalSettings } from './localSettings';
export * from './settings';

let current: Cloud | undefined;
let starting: Promise<void> | undefined;

/** The app's own. */
export const getCloud = () => {
  if (!current) throw new Error('The cloud client has not been started: wait for startCloud');
  return current;
};

/** The app's own client, each service by a call; those for data are in `data.ts`. */
const firebase = {
  auth: () => getCloud().auth(),
  functions: () => getCloud().functions(),
  storage: () => getCloud().storage(),
  remoteConfig: () => getCloud().remoteConfig(),
};
export default firebase;

/** Until the server tells the time, the clock goes as it was told in an earlier run. */
const restoreClock = async () => {
  await waitPersist();
  setServerOffset(store.getState().template.timesyncOffset);
};

/** Makes `cloud` the app's own; a test gives it one of `createCloud`. */
export const setCloud = (cloud: Cloud) => {
  current = cloud;
  restoreClock().catch(catchInternalError('restoreClock'));
};

/** Once per run; everything else here needs it to have ended. */
export const startCloud = async (load: () => Promise<CloudSettings> = loadCloudSettings) => {
  if (current) return;
  const start = async () => {
    const [settings, isStored] = await Promise.all([load(), canStore()]);
    setCloud(createCloud(settings, undefined, isStored));
    if (!isStored) tellNothingIsStored();
  };
  starting ??= start();
  await starting;
};

/** Ends with the first authentication state: the signed-in user, or null. */
export const loadAuth = async () => {
  await startCloud();
  return new Promise<User | null>((resolve, reject) => {
    const unsubscribe = onAuthStateChanged(
      firebase.auth(),
      user => {
        unsubscribe();
        resolve(user);
      },
      error => {
        unsubscribe();
        reject(error);
      },
    );
  });
};

const followAuth = (listener: () => void) => onAuthStateChanged(firebase.auth(), listener);

/** Who is signed in. After a reload the app opens before the service has said it: until then null. */
export const useAuthUser = () => useSyncExternalStore(followAuth, () => firebase.auth().currentUser);

/** Keys of the version checks. */
export const REMOTE_CONFIG = { VERSION_MIN: 'VERSION_MIN', VERSION_LATEST: 'VERSION_LATEST' } as const;

/** Never fails: until there is an answer the values of an earlier run, or the defaults, stay in force. */
export const fetchRemoteConfig = async (triesBefore = 0) => {
  try {
    await startCloud();
    await firebase.remoteConfig().fetch();
  } catch {
    tryLater(() => void fetchRemoteConfig(triesBefore + 1), triesBefore, Infinity);
  }
};

export const getRemoteConfig = (key: string, defaultValue: string) =>
  firebase.remoteConfig().getValue(key).asString() || defaultValue;

/** As `getRemoteConfig`, and anew when the answer comes after the app has opened. */
export const useRemoteSetting = (key: string, defaultValue: string) =>
  useSyncExternalStore(firebase.remoteConfig().subscribe, () => getRemoteConfig(key, defaultValue));

/** All values as they were when the screen was first shown. */
export const useRemoteConfig = () => useState(() => firebase.remoteConfig().getAll())[0];

/** The public link of a stored file. */
export const getDownloadUrl = (path: string, token: string) => {
  const { options, local } = getCloud().settings;
  const host = local.storage
    ? `http://${local.storage.host}:${local.storage.port}`
    : 'https://firebasestorage.googleapis.com';
  return `${host}/v0/b/${options.storageBucket}/o/${encodeURIComponent(path)}?alt=media&token=${token}`;
};

/**
 * The local server writes its links for the machine that it runs on, those of files with the port of that day: this is
 * the address by which this device reaches the same file or invitation. Any other link stays as it is.
 */
export const getReachableUrl = (link: string) => {
  const storage = current?.settings.local.storage;
  if (!storage) return link;
  return link
    .replace(/^http:\/\/localhost:\d+(?=\/v0\/b\/)/, `http://${storage.host}:${storage.port}`)
    .replace(
      new RegExp(`^http://localhost(?=:\\d+/${DYNAMIC_LINKS.INVITE_BY_LINK}/)`),
      `http://${storage.host}`,
    );
};
