/*
 * Opens a data folder and wires its stores, its sign-in and its rules together over one database.
 * The order of the steps follows their needs: the clock and the stores come first, sign-in reads
 * bans and languages from them, and the cloud for operations takes its accounts from sign-in.
 * Several parts get functions instead of values, so that they ask at the time of use. Whoever
 * opens the data has to call close at the end.
 */
import { createHmac } from 'node:crypto';
import { readSetting } from '../src/core/remoteSetting';
import { createLocalCloud } from './operations/local';
import { operationFiles } from './operations/localFiles';
import { banPath, privateUserNode } from './operations/paths';
import { DEFAULT_PORTS } from './options';
import { createAccountProtocol } from './protocols/accounts/index';
import { loadSecret } from './protocols/accounts/tokens';
import { operationNodes } from './protocols/realtime/operationNodes';
import { getPublicHost } from './publicHost';
import { createGuard } from './rules/index';
import { createAccountStore } from './store/accounts';
import { createClock } from './store/clock';
import { openDatabase } from './store/database';
import { createDocumentStore } from './store/documents';
import { toPlain } from './store/documents/plain';
import { createFileStore } from './store/files';
import { createListingSearch } from './store/listings';
import { createOutbox, type Sent } from './store/outbox';
import { createRealtimeStore } from './store/realtime';
import { createSettingsStore } from './store/settings';
import { parsePath } from './store/tree';

interface Options {
  now?: () => number;
  /** Of the server whose addresses stand in links. A server fills in the numbers when it listens. */
  ports?: typeof DEFAULT_PORTS;
  /** The address that the server listens on. */
  host?: string;
  announce?: (sent: Sent) => void;
  takesProviders?: boolean;
  isTest?: () => boolean;
  rehearse?: () => boolean;
}

/** All that lies in a data folder, for the server itself, for the host's tool beside it, and for tests without one. */
export const openHostData = (
  dataFolder: string,
  {
    now: readClock = Date.now,
    ports = DEFAULT_PORTS,
    host = 'localhost',
    announce = () => undefined,
    takesProviders = false,
    isTest = () => false,
    rehearse,
  }: Options = {},
) => {
  const database = openDatabase(dataFolder);
  // Documents and nodes share this clock, and now below reads it too, so their times come from one
  // source rather than from readClock directly.
  const clock = createClock(database, readClock);
  const now = () => clock.now();
  const settings = createSettingsStore(database);
  const documents = createDocumentStore(database, clock);
  const nodes = createRealtimeStore(database, clock);
  const files = createFileStore(database, dataFolder, now);
  const outbox = createOutbox(database, now, announce);
  // The port is read on each call, because the numbers may be filled in only after this has been
  // built.
  const appLink = (path: string) => `http://${getPublicHost(host)}:${ports.page}/${path}`;
  const accounts = createAccountStore(database);
  const signIn = createAccountProtocol({
    accounts,
    database,
    dataFolder,
    projectId: settings.projectId,
    now,
    outbox,
    // A function for the same reason: an address worked out here could hold a port that is not
    // final.
    actionAddress: () => appLink('mail-link'),
    takesProviders,
    isTest,
    // The mere existence of the document bans a user; its fields are not looked at.
    isBanned: uid => !!documents.get(banPath(uid)),
    languageOf: uid => {
      // Anything but a text counts as no language, since the node may be missing.
      const locale = nodes.read(parsePath(`${privateUserNode(uid)}/locale`));
      return typeof locale === 'string' ? locale : undefined;
    },
  });
  const cloud = createLocalCloud({
    documents,
    searchListings: createListingSearch(database, documents),
    realtime: operationNodes(nodes),
    accounts: signIn.forOperations,
    post: outbox,
    files: operationFiles(files, settings.projectId, () => ports.files),
    appLink,
    // The key is the secret of this data folder, so the same text hashes differently under another
    // secret. The result has 43 characters, which is 32 bytes in base64url without padding.
    keyedHash: text => createHmac('sha256', loadSecret(dataFolder)).update(text).digest('base64url'),
    // The values are asked for on each call and not once at the start, as the host can change them
    // in the meantime.
    setting: async name => readSetting(settings.remoteValues()[name]),
    rehearse,
  });
  const rules = createGuard({
    // A missing document is passed on as it is, without toPlain, so the rules can tell it from an
    // empty one.
    document: path => {
      const document = documents.get(path);
      return document && toPlain(document.fields);
    },
    node: path => nodes.read(parsePath(path)),
  });
  return {
    cloud,
    rules,
    database,
    now,
    settings,
    documents,
    nodes,
    files,
    outbox,
    signIn,
    accounts,
    // Closes the database that the stores above share, so none of them can be used afterwards.
    close: () => database.close(),
  };
};

export type HostData = ReturnType<typeof openHostData>;
