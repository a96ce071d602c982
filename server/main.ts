/*
 * Puts the server together: it claims the data folder, opens the stores in it, builds the handlers
 * over them, listens on the ports and then begins the repeated work. The parts share two objects
 * that change while the server runs: `ports`, which receives the numbers really opened, and
 * `test`, whose switches a caller may turn at any time. Stopping goes the other way round, from
 * the rounds over the requests and jobs to the stores and at last the claim.
 */
import type { ServerResponse } from 'node:http';
import { getEnvironment } from '../src/core/envRef';
import { generateFirestoreId } from '../src/core/ids';
import { wait } from '../src/core/wait';
import { storeDrawings } from './drawings';
import { openHostData } from './hostData';
import { listen } from './listen';
import type { Functions } from './operations/calls';
import type { Call } from './operations/cloud';
import * as operations from './operations/index';
import { createJobRunner, type Work } from './operations/jobRunner';
import { createFollow } from './operations/localFollowUps';
import { DEFAULT_PORTS, type RunningServer, type ServerOptions, type TestSwitches } from './options';
import { createActionPage } from './protocols/accounts/actionPage';
import { createDocuments } from './protocols/documents/index';
import { createFileHandler } from './protocols/files';
import { fontPages } from './protocols/fonts';
import { createFunctionHandler } from './protocols/functions';
import { allowOrigin, type Handler, readBody, sendJson } from './protocols/http';
import { createOutboxHandler } from './protocols/outbox';
import { createPageHandler } from './protocols/page';
import { createRealtimeProtocol } from './protocols/realtime/index';
import { createSettingsHandler } from './protocols/settings';
import { createTermsHandler } from './protocols/terms';
import type { Guard } from './rules/guard';
import { withSwitches } from './rules/switches';
import { claimFolder, type Database, emptyLog } from './store/database';

/** What a test may put in place of the real ones. */
export interface ServerParts {
  guard: Guard;
  functions: Functions;
  work: Work;
  /** Milliseconds in which a client whose user has chosen a new password brings its new token. */
  renewal: number;
}

/** The largest write that the real service takes. */
const MAX_DOCUMENTS_BODY = 10 * 1024 * 1024;
/** A message that a job posts should come when it is due. */
const LOOK_FOR_JOBS = 500;
const RENEWAL = 5_000;
/** So long may deleted texts stay on the disk. */
const EMPTY_LOG = 10_000;
/** Jobs that run when the server stops may take this long. */
const GRACE = 2_000;

/** Starts the whole server in this process: each protocol on a port of its own, all over one data folder. */
export const startServer = async (
  options: ServerOptions,
  parts: Partial<ServerParts> = {},
): Promise<RunningServer> => {
  // Comes before all else, so that a second server on the same folder fails before it opens the
  // stores.
  const claim = claimFolder(options.dataFolder);
  try {
    const server = await serveFolder(options, parts);
    const stop = async () => {
      // The claim must outlast the stores, or another server could take the folder while this one
      // still writes to it.
      await server.stop();
      claim.close();
    };
    // `stop` has to follow the spread, otherwise the inner one would win and the claim would stay.
    return { ...server, stop };
  } catch (error) {
    claim.close();
    throw error;
  }
};

const serveFolder = async (
  { dataFolder, pageFolder, appAddress, host = '127.0.0.1', env, ...options }: ServerOptions,
  parts: Partial<ServerParts>,
): Promise<RunningServer> => {
  const isClosed = /^(127\.[\d.]+|::1|localhost)$/.test(host);
  // Handlers get this object before `listen` fills in the opened numbers, so it must be passed on
  // itself. A copy made here would keep a 0 that was asked for.
  const ports = { ...DEFAULT_PORTS, ...options.ports };
  // The caller gets this same object back. The functions below read it on each call, so a switch
  // turned later still counts.
  const test: TestSwitches = {
    operations: {},
    refuseWrites: [],
    administrator: false,
    rehearse: false,
    ...options.test,
  };
  const data = openHostData(dataFolder, {
    now: () => test.now?.() ?? Date.now(),
    ports,
    host: isClosed ? 'localhost' : host,
    announce: ({ id, kind }) =>
      console.log(`Outbox: a new ${kind}, http://localhost:${ports.page}/outbox#${id}`),
    takesProviders: isClosed,
    isTest: () => test.administrator,
    rehearse: () => test.rehearse,
  });
  const { database, now, settings, outbox, files, cloud } = data;
  const { identify } = data.signIn;
  storeDrawings(files);

  const guard = withSwitches(parts.guard ?? data.rules, test);
  const documents = createDocuments({
    database,
    store: data.documents,
    guard,
    verify: identify,
    follow: createFollow(data.documents, operations.followUps),
  });
  const realtime = createRealtimeProtocol({ database, store: data.nodes, guard, identify, now });

  data.accounts.watchEnds(uid => {
    const end = () => {
      documents.endSessions(uid);
      realtime.endSessions(uid);
    };
    // `unref` lets the process end while such a timer is still waiting.
    setTimeout(end, parts.renewal ?? RENEWAL).unref();
  });

  const pages: Record<string, Handler> = {
    ...fontPages,
    '/settings.json': createSettingsHandler(settings, ports),
    '/outbox': createOutboxHandler(outbox),
    '/outbox.json': createOutboxHandler(outbox),
    '/mail-link': createActionPage(data.signIn.call),
    '/terms': createTermsHandler(dataFolder),
  };
  const call: Call = {
    cloud,
    uid: '',
    now: () => new Date(now()),
    id: generateFirestoreId,
    isDev: getEnvironment(env).isDev,
  };
  const jobs = createJobRunner(parts.work ?? operations, call);
  // A page folder goes before an app address. With neither, paths outside `pages` end with 404.
  const showPage = pageFolder ? createPageHandler(pageFolder) : appAddress ? leadTo(appAddress) : notFound;
  // Ends the long connections. On a normal stop `listen` calls it after it has begun to refuse new
  // requests, so clients that are sent away cannot come straight back.
  const sendAway = () => {
    documents.close();
    realtime.stop();
  };

  try {
    // The page port and those named in the options are fixed: if one is taken, the start fails,
    // while the others move to a free port. Realtime works over upgraded connections, so plain
    // requests to its port get 404.
    const listening = await listen(
      host,
      ports,
      {
        documents: serveDocuments(documents),
        accounts: data.signIn.handle,
        functions: createFunctionHandler({
          functions: parts.functions ?? operations,
          call,
          identify,
          test,
        }),
        realtime: notFound,
        files: createFileHandler(files, identify),
        // Only the exact path counts: `/outbox` is found in `pages`, while `/outbox/` goes on to
        // `showPage`.
        page: async (request, response, url) => (pages[url.pathname] ?? showPage)(request, response, url),
      },
      realtime.upgrade,
      new Set(['page', ...Object.keys(options.ports ?? {})]),
    );
    if (!isClosed)
      console.warn('Everyone on your network can reach this server. Open it so for development only.');
    // Begins only when all ports are open, so a failed start leaves no timer behind.
    const endRounds = beginRounds(jobs, database);
    return {
      ports,
      test,
      runJobs: jobs.run,
      stop: async () => {
        // No new jobs may be looked for from here on. The stores close last, because requests and
        // jobs that are still running need them.
        endRounds();
        await listening.stop(sendAway);
        // What takes longer begins anew with the next start.
        await Promise.race([jobs.settled(), wait(GRACE)]);
        data.close();
      },
    };
  } catch (error) {
    // `listen` has closed its own servers by then, and `startServer` gives up the claim after the
    // error is passed on.
    sendAway();
    data.close();
    throw error;
  }
};

/** What the server does by itself again and again, until the given function ends it. */
const beginRounds = (jobs: ReturnType<typeof createJobRunner>, database: Database) => {
  const watch = setInterval(() => {
    // The rejection is caught here because Node would otherwise end the process over it. The next
    // round tries again.
    jobs.start().catch((error: unknown) => console.error('Work for later was not found:', error));
  }, LOOK_FOR_JOBS);
  const tidy = setInterval(() => {
    try {
      emptyLog(database);
    } catch (error) {
      // A full disk must not end what can still be read.
      console.error('Deleted texts stay on the disk for now:', error);
    }
  }, EMPTY_LOG);
  return () => {
    clearInterval(watch);
    clearInterval(tidy);
  };
};

const serveDocuments =
  (documents: ReturnType<typeof createDocuments>): Handler =>
  async (request, response, url) => {
    // True means that the request has been answered already, so nothing more may be written.
    if (allowOrigin(request, response)) return;
    // Only undefined stands for a body over the limit. An empty one goes on to `handle`, which
    // returns something falsy for a request that is not its own.
    const body = await readBody(request, MAX_DOCUMENTS_BODY);
    if (body === undefined) sendNotice(response, 413, 'INVALID_ARGUMENT', 'The request is too large.');
    else if (!documents.handle(request, response, url, body)) notFound(request, response);
  };

const sendNotice = (response: ServerResponse, code: number, status: string, message: string) =>
  sendJson(response, code, { error: { code, status, message } });

const leadTo =
  (address: string): Handler =>
  (_request, response, { pathname, search }) => {
    // A 302 is not kept by browsers as a lasting move. Path and query are put right behind the
    // address: `/a?b=1` is appended as it is, so an address that ends with a slash would get two.
    response.writeHead(302, { Location: address + pathname + search }).end();
  };

const notFound = (_request: unknown, response: ServerResponse) =>
  sendNotice(response, 404, 'NOT_FOUND', 'Not found');
