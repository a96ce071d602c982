/*
 * Runs a whole server inside the test process and lets official Firebase clients talk to it over
 * local ports. Each test server gets a fresh folder and keeps a list of the clients that joined. A
 * restart swaps the server behind the same returned object, while folder and ports stay. Call
 * `close` at the end, since it also deletes the folder.
 */
import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, initializeAuth, inMemoryPersistence } from 'firebase/auth';
import { connectDatabaseEmulator, getDatabase, goOffline } from 'firebase/database';
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions';
import { type ServerParts, startServer } from './main';
import type { Ports, RunningServer, TestSwitches } from './options';
import type { Sent } from './store/outbox';
import { makeFolder } from './testParts';

const HOST = '127.0.0.1';
/**
 * Port 0 lets the system pick a free one, so several test servers can run side by side.
 */
export const ANY_PORTS: Ports = { documents: 0, accounts: 0, functions: 0, realtime: 0, files: 0, page: 0 };

/** The official client of one more person. */
export const openClient = (ports: Ports, projectId = 'demo-zund') => {
  // Firebase keeps its apps by name, so each client needs a name of its own to be a separate
  // person.
  const app = initializeApp(
    {
      projectId,
      apiKey: 'local',
      appId: '1:1:web:1',
      databaseURL: `http://${HOST}:${ports.realtime}?ns=${projectId}`,
    },
    `user-${Math.random()}`,
  );
  // Kept in memory, the sign-in of one client is not picked up by the next.
  const auth = initializeAuth(app, { persistence: inMemoryPersistence });
  connectAuthEmulator(auth, `http://${HOST}:${ports.accounts}`, { disableWarnings: true });
  const database = getDatabase(app);
  // The emulator address has to be set before the database is first used.
  connectDatabaseEmulator(database, HOST, ports.realtime);
  const functions = getFunctions(app);
  connectFunctionsEmulator(functions, HOST, ports.functions);
  return { app, auth, database, functions };
};

/** A server of its own for one test file, and any number of people who use it through the official client. */
export const openTestServer = async (parts: Partial<ServerParts> = {}, test: Partial<TestSwitches> = {}) => {
  const folder = makeFolder();
  const dataFolder = folder.path;
  const apps: FirebaseApp[] = [];
  let server: RunningServer = await startServer({ dataFolder, ports: ANY_PORTS, test }, parts);

  return {
    dataFolder,
    // A getter, because `restart` replaces `server`: a value copied here would go on describing
    // the stopped one.
    get ports() {
      return server.ports;
    },
    get test() {
      return server.test;
    },
    runJobs: () => server.runJobs(),
    /** On the same ports and data. */
    async restart() {
      // Read before the stop and passed on in place of the zeros: clients that are already open
      // hold these numbers in their addresses and could not find a server on new ones.
      const { ports } = server;
      await server.stop();
      server = await startServer({ dataFolder, ports, test }, parts);
      // In one process the clients need some turns to see that their connections have ended.
      for (let turn = 0; turn < 10; turn++) await new Promise(resolve => setImmediate(resolve));
    },
    join() {
      const client = openClient(server.ports);
      apps.push(client.app);
      return client;
    },
    async outbox() {
      const answer = await fetch(`http://${HOST}:${server.ports.page}/outbox.json`);
      return (await answer.json()) as Sent[];
    },
    async close() {
      // The clients end first, then the server, and the folder goes last because the server works
      // on it until it has stopped.
      for (const app of apps) {
        goOffline(getDatabase(app));
        await deleteApp(app);
      }
      await server.stop();
      folder.remove();
    },
  };
};

export type TestServer = Awaited<ReturnType<typeof openTestServer>>;
