/*
 * Starts one local server for all protocols of a data folder and points the official server
 * libraries at it. Requests for documents, nodes and files go through handlers that share the
 * folder's stores and its sign-in; functions and tasks go to the handlers passed in, or to one
 * that does nothing. The server must listen before its ports can be put into the environment, and
 * that must happen before the project is connected.
 */
import type { HostData } from '../../hostData';
import { listen } from '../../listen';
import { createDocuments } from '../../protocols/documents/index';
import { createFileHandler } from '../../protocols/files';
import { type Handler, readBody } from '../../protocols/http';
import { createRealtimeProtocol } from '../../protocols/realtime/index';
import { createStoredFilesHandler } from '../../protocols/storedFiles';
import { withSwitches } from '../../rules/switches';
import { ANY_PORTS } from '../../testServer';
import { connectProject } from './connect';

const HOST = '127.0.0.1';
const nothing: Handler = () => undefined;
const MAX_BODY = 10 * 1024 * 1024;

/**
 * A data folder served as a real project is, and the operations' cloud on it through the official server library. The
 * folder must have been opened for a test, which lets the administrator in.
 */
export const openTestProject = async (
  host: Omit<HostData, 'close'>,
  { functions = nothing, tasks = nothing }: { functions?: Handler; tasks?: Handler } = {},
) => {
  const { database, now, settings } = host;
  const { identify, handle } = host.signIn;
  const guard = withSwitches(host.rules, {
    operations: {},
    refuseWrites: [],
    rehearse: false,
    administrator: true,
  });
  const documents = createDocuments({ database, store: host.documents, guard, verify: identify });
  const realtime = createRealtimeProtocol({ database, store: host.nodes, guard, identify, now });
  const serveFiles = createFileHandler(host.files, identify);
  const serveStoredFiles = createStoredFilesHandler(host.files);
  const ports = { ...ANY_PORTS };
  const server = await listen(
    HOST,
    ports,
    {
      documents: async (request, response, url) => {
        documents.handle(request, response, url, (await readBody(request, MAX_BODY)) ?? '');
      },
      accounts: handle,
      // Two protocols share this port: paths under "/v0/" go to the handler that identifies
      // callers, all others to the one for stored files.
      files: (...call) => (call[2].pathname.startsWith('/v0/') ? serveFiles : serveStoredFiles)(...call),
      functions,
      realtime: nothing,
      page: tasks,
    },
    realtime.upgrade,
  );
  // The environment belongs to the whole process, so opening a second project there replaces these
  // addresses. Tasks are reached through the port called `page`.
  Object.assign(process.env, {
    FIRESTORE_EMULATOR_HOST: `${HOST}:${ports.documents}`,
    FIREBASE_AUTH_EMULATOR_HOST: `${HOST}:${ports.accounts}`,
    FIREBASE_DATABASE_EMULATOR_HOST: `${HOST}:${ports.realtime}`,
    METADATA_SERVER_DETECTION: 'none',
    CLOUD_TASKS_EMULATOR_HOST: `${HOST}:${ports.page}`,
    STORAGE_EMULATOR_HOST: `http://${HOST}:${ports.files}`,
  });
  const project = connectProject(settings.projectId, { HASH_SECRET: 'test' }, `test-${Math.random()}`);
  return {
    ...project,
    ports,
    close: async () => {
      // The project is closed while the server can still answer it; the protocols end only as the
      // server stops.
      await project.close();
      await server.stop(() => {
        documents.close();
        realtime.stop();
      });
    },
  };
};
