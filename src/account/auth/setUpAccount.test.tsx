/*
 * Signs in through the mocked person against a test server and then sets the account up as if ten
 * minutes had passed. The cloud is built from the server's ports and must be set before the
 * sign-in, since the code under test reaches it through the shared module.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { MINUTE } from '../../core/time';
import { checkHasOwnEmail, setUpAccount } from './setUpAccount';
import { loginWithFacebook } from './signIn';

// This JSON is used as the provider's token. It holds no email, so the account starts without an
// address.
vi.mock('./chooseLocalPerson', () => ({
  chooseLocalPerson: async () => JSON.stringify({ sub: 'fay', name: 'Fay' }),
}));

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  server = await openTestServer();
  const settings = { projectId: 'demo-zund', ports: server.ports, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'setUpAccount');
  setCloud(cloud);
});
afterAll(async () => {
  // Puts the real Date back even when the test has stopped half-way.
  vi.useRealTimers();
  await cloud.close();
  await server.close();
});

test('who comes without an address can give one long after the sign-in', async () => {
  await loginWithFacebook();
  const user = cloud.auth().currentUser;
  if (!user) throw new Error('Nobody is signed in');
  // Only Date is moved; real timers go on, so that requests can still finish.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 * MINUTE });
  const email = 'fay@example.org';
  expect(await setUpAccount(user, { name: 'Fay', username: 'fay', email, terms: true })).toBe(true);
  expect(await server.outbox()).toMatchObject([{ to: email }]);
  // It may be mistyped.
  expect([user.email, checkHasOwnEmail(user)]).toEqual([email, false]);
});
