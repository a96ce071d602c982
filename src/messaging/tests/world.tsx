import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { expect, vi } from 'vitest';
import { openHostData } from '../../../server/hostData';
import { jobs, sweeps } from '../../../server/operations/index';
import { newRecord } from '../../../server/operations/records';
import { openTestServer } from '../../../server/testServer';
import { getLocalServerSettings } from '../../core/cloud/settings';
import { createNodeEngine } from '../../data/local/driver/node';

const HOST = '127.0.0.1';
const PASSWORD = 'long enough';
const SETTINGS = {
  headStart: 0,
  patience: 200,
  storeInterval: 50,
  retryWait: 100,
  parallelLoads: 10,
};

/** What a device keeps when the app ends. */
const createDevice = () => {
  const values = new Map<string, string>();
  const storage = {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => void values.set(key, value),
    removeItem: (key: string) => void values.delete(key),
  };
  return { storage, engine: createNodeEngine() };
};

/**
 * Every player has an app of their own in this process: all modules of the app are loaded anew for each, with the cloud
 * client, the store and the databases that they hold.
 */
const loadApp = async (storage: object) => {
  vi.resetModules();
  const shared = Object.getOwnPropertyDescriptor(window, 'localStorage');
  Object.defineProperty(window, 'localStorage', { value: storage, configurable: true });
  try {
    const modules = {
      clock: await import('../../core/clock'),
      cloud: await import('../../core/cloud'),
      cloudData: await import('../../core/cloud/data'),
      store: await import('../../core/store'),
      callables: await import('../../core/callables'),
      data: await import('../../data/app'),
      local: await import('../../data/local/settings'),
      dataLoader: await import('../loaders/useDataLoader'),
      loadingChatList: await import('../loaders/loadingChatList'),
      queue: await import('../queue/useMessageQueue'),
      sending: await import('../queue/sending'),
      waiting: await import('../queue/waiting'),
      drafts: await import('../chats/drafts'),
      changes: await import('../queue/changes'),
      reading: await import('../messages/readPositions'),
      download: await import('../messages/download'),
      deleteChat: await import('../chats/deleteChat'),
      userCampaigns: await import('../chats/userCampaigns'),
      sheets: await import('../sheets/accessors'),
      settings: await import('../settings'),
      auth: await import('firebase/auth'),
      database: await import('firebase/database'),
      firestore: await import('firebase/firestore'),
    };
    await modules.store.waitPersist();
    return modules;
  } finally {
    if (shared) Object.defineProperty(window, 'localStorage', shared);
  }
};
type App = Awaited<ReturnType<typeof loadApp>>;

export const seen = (read: () => unknown) => expect.poll(read);

export const openWorld = async () => {
  // Everybody has a tutorial; its people would talk into what is counted here.
  const work = { jobs: { ...jobs, postScript: async () => undefined }, sweeps };
  const server = await openTestServer({ work }, { rehearse: true });
  const host = openHostData(server.dataFolder);
  const settings = getLocalServerSettings(
    { projectId: 'demo-zund', ports: { ...server.ports }, remoteConfig: {} },
    HOST,
  );
  const offline = new Set<string>();
  const realFetch = globalThis.fetch;
  // Server calls are the one road that the cloud client has no switch for.
  globalThis.fetch = async (input, init) => {
    const token = new Headers(init?.headers).get('Authorization')?.split('.')[1];
    const uid = token && (JSON.parse(atob(token)) as { sub: string }).sub;
    if (uid && offline.has(uid)) throw new TypeError('Failed to fetch');
    return realFetch(input, init);
  };

  const apps = new Set<() => Promise<void>>();

  /** An app that somebody has opened on a device. */
  const start = async (
    name: string,
    device: ReturnType<typeof createDevice>,
    { isNew = false, isOffline = false } = {},
  ) => {
    const app: App = await loadApp(device.storage);
    Object.assign(app.local.localSettings, { engine: device.engine, resetWaits: [0, 0, 0] });
    Object.assign(app.settings.messagingSettings, SETTINGS);
    const cloud = app.cloud.createCloud(settings, `${name}-${Math.random()}`);
    app.cloud.setCloud(cloud);
    // What is imported later comes with the modules of another app.
    await app.cloudData.getPlainFirestore();
    const signIn = (
      isNew ? app.auth.createUserWithEmailAndPassword : app.auth.signInWithEmailAndPassword
    ) as typeof createUserWithEmailAndPassword & typeof signInWithEmailAndPassword;
    const { uid } = (await signIn(cloud.auth(), `${name}@example.org`, PASSWORD)).user;
    if (isNew) {
      const account = host.accounts.get(uid);
      if (account) host.accounts.save({ ...account, emailVerified: true });
      await app.callables.callableUserInitialSetup({
        name,
        username: name,
        terms: true,
        version: '1',
        locale: 'en',
      });
      await app.callables.callableUserCheckEmailVerification();
    }

    const loseNetwork = async () => {
      offline.add(uid);
      app.database.goOffline(app.cloudData.getDatabase());
      await app.firestore.disableNetwork(app.cloudData.getFirestore());
    };
    if (isOffline) await loseNetwork();

    const root = createRoot(document.createElement('div'));
    let isLoading = true;
    const Background = () => {
      app.dataLoader.useDataLoader();
      isLoading = app.loadingChatList.useLoadingChatList();
      app.queue.useMessageQueue();
      return null;
    };
    const open = () => {
      app.store.setUserId(uid);
      root.render(
        <Provider store={app.store.store}>
          <Background />
        </Provider>,
      );
    };
    const stop = async () => {
      if (!apps.delete(stop)) return;
      root.unmount();
      app.data.stopAllRefCaches();
      await Promise.all([app.data.deviceDb.close(), app.data.syncDb.close()]);
      await cloud.close();
    };
    apps.add(stop);
    open();

    const getMessages = async (campaignId: string) => {
      const rows = await app.data.fsMessages.where('campaignId', '==', campaignId).orderBy('seq').get();
      return rows;
    };
    return {
      app,
      uid,
      name,
      stop,
      getMessages,
      isLoading: () => isLoading,
      /** As the user sees them: without gaps and what the system reports. */
      read: async (campaignId: string) => {
        const rows = await getMessages(campaignId);
        return rows.filter(({ status, system }) => status !== 3 && !system).map(({ text }) => text);
      },
      isAllSent: async (campaignId: string) =>
        (await getMessages(campaignId)).every(({ status }) => status === 1),
      getChat: (chatId: string) => app.data.fsChats.doc(chatId).get(),
      countUnread: () => app.reading.getUnreadQuery(uid).localCount(),
      send: app.sending.sendMessageText,
      loseNetwork,
      /** Plain requests go nowhere, while what the cloud client follows still comes. */
      loseRequests: () => void offline.add(uid),
      findRequests: () => void offline.delete(uid),
      findNetwork: async () => {
        offline.delete(uid);
        app.database.goOnline(app.cloudData.getDatabase());
        await app.firestore.enableNetwork(app.cloudData.getFirestore());
        window.dispatchEvent(new Event('online'));
      },
      /** On the same device; the app was closed, or died. */
      restart: async (options?: { isOffline: boolean }) => {
        await stop();
        return start(name, device, options);
      },
      openOtherDevice: () => start(name, createDevice()),
    };
  };

  const join = (name: string) => start(name, createDevice(), { isNew: true });
  type Player = Awaited<ReturnType<typeof join>>;

  return {
    server,
    host,
    join,
    /** What the server does by itself, or somebody who needs no app here. */
    write: (path: string, data: object) =>
      host.cloud.transaction(async transaction => transaction.set(path, newRecord({ ...data }), true)),
    /** A campaign of the first player with the others in it. */
    gather: async (owner: Player, ...others: Player[]) => {
      const { callables } = owner.app;
      const name = `Attic ${Math.random().toString(36).slice(2, 10)}`;
      await callables.callableCampaignCreate({ campaign: { name } });
      const [made] = await host.cloud.query({ from: 'campaigns', where: [['name', '==', name]] });
      const campaignId = made?.id ?? '';
      if (others.length) {
        await callables.callableMembersAdd({ campaignId, membersIds: others.map(({ uid }) => uid) });
      }
      for (const player of [owner, ...others]) {
        await seen(() => player.getChat(campaignId)).toMatchObject({ status: 1, name });
      }
      return campaignId;
    },
    close: async () => {
      await Promise.all([...apps].map(stop => stop()));
      globalThis.fetch = realFetch;
      host.close();
      await server.close();
    },
  };
};
export type World = Awaited<ReturnType<typeof openWorld>>;
export type Player = Awaited<ReturnType<World['join']>>;
