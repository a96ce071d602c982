import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, initializeAuth } from 'firebase/auth';
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions';
import { authPersistence } from './authPersistence';
import { createRemoteConfig } from './remoteConfig';
import type { CloudSettings } from './settings';

/**
 * What everybody needs, signed in or not; the clients for data stand in `data.ts`. `name` tells several clouds in one
 * process apart; the app's own has none.
 */
export const createCloud = (settings: CloudSettings, name?: string, canStore = true) => {
  const { options, local } = settings;
  const app = initializeApp(options, name);

  const auth = initializeAuth(app, { persistence: authPersistence });
  if (local.auth) {
    connectAuthEmulator(auth, `http://${local.auth.host}:${local.auth.port}/`, { disableWarnings: true });
  }

  const functions = getFunctions(app);
  if (local.functions) connectFunctionsEmulator(functions, local.functions.host, local.functions.port);

  const remoteConfig = createRemoteConfig({ app, functions }, settings.remoteConfig);
  const closing: (() => unknown)[] = [];

  return {
    settings,
    canStore,
    auth: () => auth,
    functions: () => functions,
    remoteConfig: () => remoteConfig,
    /** Loaded when first asked for. */
    async storage() {
      const { connectStorageEmulator, getStorage } = await import('firebase/storage');
      const storage = getStorage(app);
      if (local.storage) connectStorageEmulator(storage, local.storage.host, local.storage.port);
      return storage;
    },
    onClose: (work: () => unknown) => void closing.push(work),
    async close() {
      await Promise.all(closing.map(work => work()));
      await deleteApp(app);
    },
  };
};
export type Cloud = ReturnType<typeof createCloud>;
