/*
 * Runs real sign-ins against a local test server and checks the messages that the user gets to
 * see. The host's toast function is replaced by one that collects the texts, and the test compares
 * the whole list at the end, so both a missing and a surplus message fail it. Server, cloud and
 * toast are set up once and put back or closed afterwards.
 */
import { createUserWithEmailAndPassword, GoogleAuthProvider, signInWithCredential } from 'firebase/auth';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { host, registerHost } from '../../core/host';
import { i18n } from '../../i18n';
import { handleAuthErrors } from './authErrors';
import { loginWithEmailPassword } from './signIn';

let server: TestServer;
let cloud: Cloud;
const toasts: string[] = [];
/**
 * Taken before beforeAll registers the collecting one, so that afterAll can restore it.
 */
const { toast } = host;
beforeAll(async () => {
  server = await openTestServer();
  const { ports } = server;
  const settings = { projectId: 'demo-zund', ports, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'authErrors');
  setCloud(cloud);
  registerHost({ toast: (_, text) => void toasts.push(text) });
  await i18n.init({ lng: 'en' });
});
afterAll(async () => {
  registerHost({ toast });
  await cloud.close();
  await server.close();
});

it('tells by which way an account is entered, and nothing of a sign-in that was cancelled', async () => {
  // The local server reads the token of a credential as plain JSON, so this object is all it takes
  // to create an account that has Google as its only way in.
  const google = { sub: 'g1', email: 'gina@example.org', email_verified: true };
  await signInWithCredential(cloud.auth(), GoogleAuthProvider.credential(JSON.stringify(google)));
  await createUserWithEmailAndPassword(cloud.auth(), 'anna@example.org', 'secret1');

  expect(await loginWithEmailPassword('anna@example.org', 'secret1')).toBeUndefined();
  expect(await loginWithEmailPassword('anna@example.org', 'wrong-1')).toMatchObject({
    code: 'auth/wrong-password',
  });
  // Gina has no password, so the message names Google. For the unknown address after her no
  // methods are found, and the general error is told instead.
  await loginWithEmailPassword('gina@example.org', 'wrong-1');
  await loginWithEmailPassword('nobody@example.org', 'wrong-1');
  // The closed popup counts as a cancellation and adds no message. So the five failures of this
  // test leave four texts, in the order in which they happened.
  for (const code of ['auth/popup-closed-by-user', 'auth/too-many-requests'])
    await handleAuthErrors({ code }, 'test');
  expect(toasts).toEqual([
    'Wrong password or the account does not have a password',
    expect.stringMatching(/You must login using Google\.$/),
    'There is no user record corresponding to this identifier',
    'Too many tries. Wait a moment, then try again.',
  ]);
});
