/*
 * Proves phone numbers against a local test server with one account that is signed up beforehand.
 * A code is asked for, read from the server's outbox and handed back, as a user would do with a
 * text message. The cloud is set before the sign-up and shared with the functions under test,
 * which take no cloud as a parameter.
 */
import { createUserWithEmailAndPassword } from 'firebase/auth';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { provePhoneNumber, sendPhoneCode } from './phoneProof';

/** The client's build for Node sends no codes. */
vi.mock('firebase/auth', () => {
  // With the path in a variable the type checker does not resolve it, and the import has the type
  // any.
  const build = '../../../node_modules/@firebase/auth/dist/esm/index.js';
  return import(build);
});

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  server = await openTestServer();
  const settings = { projectId: 'demo-zund', ports: server.ports, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'phoneProof');
  setCloud(cloud);
  await createUserWithEmailAndPassword(cloud.auth(), 'anna@example.org', 'secret1');
});
afterAll(async () => {
  await cloud.close();
  await server.close();
});

/**
 * The result has the order of provePhoneNumber's parameters, so it can be spread into the call.
 */
const ask = async (number: string) => {
  const verificationId = (await sendPhoneCode(number)) ?? '';
  const [text] = await server.outbox();
  return [number, verificationId, /\d{6}/.exec(text?.text ?? '')?.[0] ?? ''] as const;
};
const getNumber = () => cloud.auth().currentUser?.phoneNumber;

test('a number is added once, so that what failed after it can be repeated, and may give way to another', async () => {
  const [number, id, code] = await ask('+15550000001');
  await expect(provePhoneNumber(number, id, '')).rejects.toThrow();
  await expect(provePhoneNumber(number, id, '000000')).rejects.toMatchObject({
    code: 'auth/invalid-verification-code',
  });
  await provePhoneNumber(number, id, code);
  // The account has the number by now, so this call returns before it uses the code a second time.
  await provePhoneNumber(number, id, code);
  expect(getNumber()).toBe(number);
  // With a number already there, this one goes through updatePhoneNumber instead of
  // linkWithCredential.
  await provePhoneNumber(...(await ask('+15550000002')));
  expect(getNumber()).toBe('+15550000002');
});
