/*
 * Plays the shared journey against a test server of its own, with the client inside the Node
 * process.
 */
import { afterAll, beforeAll, test } from 'vitest';
import { openTestServer, type TestServer } from '../testServer';
import { playCloudJourney } from './journey';
import { createPerson } from './person';

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer();
});
afterAll(() => server.close());

test('two people meet in the cloud, with the client in Node', async () => {
  const address = `http://localhost:${server.ports.page}`;
  await playCloudJourney({
    address,
    dataFolder: server.dataFolder,
    join: () => createPerson(address),
    // Node has no page to load again, so the same person only goes back online.
    reload: async person => {
      await person.findNetwork();
      return person;
    },
  });
});
