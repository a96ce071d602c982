import { createLocalCloud } from './operations/local';
import { operationFiles } from './operations/localFiles';
import { DEFAULT_PORTS } from './options';
import { createAccountProtocol } from './protocols/accounts/index';
import { operationNodes } from './protocols/realtime/operationNodes';
import { createAccountStore } from './store/accounts';
import { createClock } from './store/clock';
import { openDatabase } from './store/database';
import { createDocumentStore } from './store/documents';
import { createFileStore } from './store/files';
import { createOutbox } from './store/outbox';
import { createRealtimeStore } from './store/realtime';
import { createSettingsStore } from './store/settings';

interface Options {
  now?: () => number;
  rehearse?: boolean;
}

/** The data of a folder without a server of its own: for the host's tool, beside a running server, and for tests. */
export const openHostData = (dataFolder: string, { now = Date.now, rehearse = false }: Options = {}) => {
  const database = openDatabase(dataFolder);
  const clock = createClock(database, now);
  const settings = createSettingsStore(database);
  const outbox = createOutbox(database, now, () => undefined);
  const { forOperations } = createAccountProtocol({
    database,
    dataFolder,
    projectId: settings.projectId,
    now,
    outbox,
    actionAddress: () => `http://localhost:${DEFAULT_PORTS.page}/mail-link`,
    takesProviders: false,
    isTest: () => false,
  });
  const cloud = createLocalCloud({
    documents: createDocumentStore(database, clock),
    realtime: operationNodes(createRealtimeStore(database, clock)),
    accounts: forOperations,
    post: outbox,
    files: operationFiles(
      createFileStore(database, dataFolder, now),
      settings.projectId,
      () => DEFAULT_PORTS.files,
    ),
    appLink: path => `http://localhost:${DEFAULT_PORTS.page}/${path}`,
    setting: async name => settings.remoteValues()[name],
    rehearse: () => rehearse,
  });
  return { cloud, settings, outbox, accounts: createAccountStore(database), close: () => database.close() };
};

export type HostData = ReturnType<typeof openHostData>;
