import type { FirebaseOptions } from 'firebase/app';
import { device } from '../../platform/device';
import buildConfig from '../env';
import { wait } from '../wait';
import type { LocalSettings } from './localSettings';

type Service = 'auth' | 'firestore' | 'functions' | 'database' | 'storage';
export interface Address {
  host: string;
  port: number;
}

export interface CloudSettings {
  options: FirebaseOptions;
  /** Services that answer elsewhere than in the project. */
  local: Partial<Record<Service, Address>>;
  /** Given when no project can be asked for its remote configuration. */
  remoteConfig?: Record<string, string>;
}

const { FIREBASE_PROJECT_ID: projectId, FIREBASE_LOCAL: firebaseLocal } = buildConfig;

export { firebaseLocal };

export const firebaseConfig: FirebaseOptions = {
  apiKey: buildConfig.FIREBASE_API_KEY,
  authDomain: `${projectId}.firebaseapp.com`,
  databaseURL: `https://${projectId}-default-rtdb.firebaseio.com`,
  projectId,
  storageBucket: `${projectId}.firebasestorage.app`,
  messagingSenderId: buildConfig.FIREBASE_SENDER_ID,
  appId: buildConfig.FIREBASE_APP_ID,
  measurementId: buildConfig.FIREBASE_MEASUREMENT_ID,
};

/** The machine that a development build loaded its code from. */
export const getBundlerHostname = (codeAddress = device.getCodeAddress()) =>
  /^[^:/?#]+:?\/\/([^:/?#]+)/.exec(codeAddress ?? '')?.[1] ?? 'localhost';

const EMULATOR_PORTS = { auth: 9099, firestore: 8080, functions: 5001 } as const;

/** "all", "true", or a list such as "auth,functions". */
export const getLocalServices = (selection: string, host = getBundlerHostname()): CloudSettings['local'] => {
  const names = selection.split(',').map(name => name.trim());
  const all = selection === 'all' || selection === 'true';
  return Object.fromEntries(
    Object.entries(EMULATOR_PORTS)
      .filter(([name]) => all || names.includes(name))
      .map(([name, port]) => [name, { host, port }]),
  );
};

export const getLocalServerSettings = (
  { projectId, ports, remoteConfig }: LocalSettings,
  host: string,
): CloudSettings => ({
  options: {
    projectId,
    apiKey: 'local',
    appId: '1:1:web:1',
    storageBucket: projectId,
    databaseURL: `http://${host}:${ports.realtime}?ns=${projectId}`,
  },
  local: {
    auth: { host, port: ports.accounts },
    firestore: { host, port: ports.documents },
    functions: { host, port: ports.functions },
    database: { host, port: ports.realtime },
    storage: { host, port: ports.files },
  },
  remoteConfig,
});

/** A build without a project of its own works with the local server that served it. */
export const usesLocalServer = projectId === '';

/** A page of the local server, through the bundler for a build that it serves. */
export const getServerPage = (path: string) =>
  new URL(path, device.getCodeAddress() ?? 'http://localhost:8100').href;

export const getSettingsAddress = () => getServerPage('/settings.json');

const RETRY_WAIT = 1000;

/** Nothing works before the local server answers. */
export const loadCloudSettings = async (retryWait = RETRY_WAIT): Promise<CloudSettings> => {
  if (!usesLocalServer) return { options: firebaseConfig, local: getLocalServices(firebaseLocal) };
  for (;;) {
    try {
      const answer = await fetch(getSettingsAddress(), { cache: 'no-store' });
      if (answer.ok)
        return getLocalServerSettings((await answer.json()) as LocalSettings, getBundlerHostname());
    } catch {
      // The server may be starting.
    }
    await wait(retryWait);
  }
};
