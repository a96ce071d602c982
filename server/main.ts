import type { ServerResponse } from 'node:http';
import { getEnvironment } from '../src/core/envRef';
import { listen } from './listen';
import * as operations from './operations/index';
import { createLocalCloud } from './operations/local';
import { operationFiles } from './operations/localFiles';
import { DEFAULT_PORTS, type RunningServer, type ServerOptions, type TestSwitches } from './options';
import { createActionPage } from './protocols/accounts/actionPage';
import { createAccountProtocol } from './protocols/accounts/index';
import { createDocuments } from './protocols/documents/index';
import { createFileHandler } from './protocols/files';
import { createFunctionHandler, type Functions } from './protocols/functions';
import { allowOrigin, type Handler, readBody, sendJson } from './protocols/http';
import { createOutboxHandler } from './protocols/outbox';
import { createPageHandler } from './protocols/page';
import { createRealtimeProtocol } from './protocols/realtime/index';
import { operationNodes } from './protocols/realtime/operationNodes';
import { createSettingsHandler } from './protocols/settings';
import type { Guard } from './rules/guard';
import { createGuard } from './rules/index';
import { withSwitches } from './rules/switches';
import { createClock } from './store/clock';
import { openDatabase } from './store/database';
import { toPlain } from './store/documents/plain';
import { createFileStore } from './store/files';
import { createOutbox } from './store/outbox';
import { createRealtimeStore } from './store/realtime';
import { createSettingsStore } from './store/settings';

/** What a test may put in place of the real ones. */
export interface ServerParts {
  guard: Guard;
  functions: Functions;
}

/** The largest write that the real service takes. */
const MAX_DOCUMENTS_BODY = 10 * 1024 * 1024;

/** Starts the whole server in this process: each protocol on a port of its own, all over one data folder. */
export const startServer = async (
  options: ServerOptions,
  parts: Partial<ServerParts> = {},
): Promise<RunningServer> => {
  const { dataFolder, pageFolder, host = '127.0.0.1' } = options;
  const isClosed = /^(127\.[\d.]+|::1|localhost)$/.test(host);
  const ports = { ...DEFAULT_PORTS, ...options.ports };
  const test: TestSwitches = {
    operations: {},
    refuseWrites: [],
    administrator: false,
    rehearse: false,
    ...options.test,
  };
  const rules = createGuard(path => {
    const document = documents.store.get(path);
    return document && toPlain(document.fields);
  });
  const guard = withSwitches(parts.guard ?? rules, test);

  const database = openDatabase(dataFolder);
  const clock = createClock(database, () => test.now?.() ?? Date.now());
  const now = () => clock.now();
  const settings = createSettingsStore(database);
  const nodes = createRealtimeStore(database, clock);
  const files = createFileStore(database, dataFolder, now);
  const pageAddress = () => `http://localhost:${ports.page}`;
  const outbox = createOutbox(database, now, ({ id, kind }) =>
    console.log(`Outbox: a new ${kind}, ${pageAddress()}/outbox#${id}`),
  );

  const accounts = createAccountProtocol({
    database,
    dataFolder,
    projectId: settings.projectId,
    now,
    outbox,
    actionAddress: () => `${pageAddress()}/mail-link`,
    takesProviders: isClosed,
    isTest: () => test.administrator,
  });
  const { identify } = accounts;
  const documents = createDocuments({ database, clock, guard, verify: identify });
  const realtime = createRealtimeProtocol({ store: nodes, guard, identify, now });
  const cloud = createLocalCloud({
    documents: documents.store,
    realtime: operationNodes(nodes),
    accounts: accounts.forOperations,
    post: outbox,
    files: operationFiles(files, settings.projectId, () => ports.files),
    appLink: path => `${pageAddress()}/${path}`,
    setting: async name => settings.remoteValues()[name],
    rehearse: () => test.rehearse,
  });

  const serveDocuments: Handler = async (request, response, url) => {
    if (allowOrigin(request, response)) return;
    const body = await readBody(request, MAX_DOCUMENTS_BODY);
    if (body === undefined) sendNotice(response, 413, 'INVALID_ARGUMENT', 'The request is too large.');
    else if (!documents.handle(request, response, url, body)) notFound(request, response);
  };
  const pages: Record<string, Handler> = {
    '/settings.json': createSettingsHandler(settings, ports),
    '/outbox': createOutboxHandler(outbox),
    '/outbox.json': createOutboxHandler(outbox),
    '/mail-link': createActionPage(accounts.call),
  };
  const showPage = pageFolder ? createPageHandler(pageFolder) : notFound;

  try {
    const listening = await listen(
      host,
      ports,
      {
        documents: serveDocuments,
        accounts: accounts.handle,
        functions: createFunctionHandler({
          functions: parts.functions ?? operations,
          cloud,
          identify,
          now,
          isDev: getEnvironment(options.env).isDev,
          test,
        }),
        realtime: notFound,
        files: createFileHandler(files, identify),
        page: async (request, response, url) => (pages[url.pathname] ?? showPage)(request, response, url),
      },
      realtime.upgrade,
    );
    if (!isClosed)
      console.warn('Everyone on your network can reach this server. Open it so for development only.');
    return {
      ports,
      test,
      stop: async () => {
        await listening.stop(() => {
          documents.close();
          realtime.stop();
        });
        database.close();
      },
    };
  } catch (error) {
    documents.close();
    realtime.stop();
    database.close();
    throw error;
  }
};

const sendNotice = (response: ServerResponse, code: number, status: string, message: string) =>
  sendJson(response, code, { error: { code, status, message } });

const notFound = (_request: unknown, response: ServerResponse) =>
  sendNotice(response, 404, 'NOT_FOUND', 'Not found');
