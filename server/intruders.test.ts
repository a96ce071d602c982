/*
 * Checks that the test server refuses what somebody without the right could try: old tokens,
 * guessed passwords, codes without end, and long messages before sign-in. Some tests use the
 * Firebase client, others speak the protocols by hand, because the client would hide or prevent
 * such requests. The tests share one server, so each signs up under addresses of its own. The
 * helpers at the top create accounts, call the account service and take codes out of the mails.
 */
import {
  createUserWithEmailAndPassword,
  GoogleAuthProvider,
  linkWithCredential,
  signInWithCredential,
  signInWithEmailAndPassword,
} from 'firebase/auth';
import {
  connectFirestoreEmulator,
  doc,
  getFirestore,
  onSnapshot,
  terminate,
  updateDoc,
} from 'firebase/firestore';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import WebSocket from 'ws';
import { MINUTE } from '../src/core/time';
import { openTestServer, type TestServer } from './testServer';

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer({ renewal: 50 });
});
afterAll(() => server.close());
// One test replaces Date; without this the later ones would run with the shifted time.
afterEach(() => void vi.useRealTimers());

const PASSWORD = 'correct horse';
const NEW_PASSWORD = 'battery staple';

/**
 * Joins with a new app for each account, so several people can be signed in side by side.
 */
const signUp = async (email: string) => {
  const app = server.join();
  const { user } = await createUserWithEmailAndPassword(app.auth, email, PASSWORD);
  return { ...app, user, idToken: await user.getIdToken() };
};
const ACCOUNTS = 'identitytoolkit.googleapis.com/v1/accounts';
const call = async (name: string, body: object) => {
  const address = `http://127.0.0.1:${server.ports.accounts}/${ACCOUNTS}:${name}`;
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(body) });
  const { error, ...rest } = (await answer.json()) as { error?: { message: string } };
  // A refusal comes back as its bare code and a success as the answer's body, so tests can compare
  // either directly. "CODE : some detail" is cut down to "CODE".
  return error?.message.split(' : ')[0] ?? rest;
};
/**
 * Takes the first mail in the outbox, so it must be called right after the mail that is wanted.
 * Without a code it gives an empty text.
 */
const lastCode = async () => /oobCode=([\w-]+)/.exec((await server.outbox())[0]?.text ?? '')?.[1] ?? '';
const resetPassword = async (email: string) => {
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  return call('resetPassword', { oobCode: await lastCode(), newPassword: NEW_PASSWORD });
};

/** The realtime protocol without a client, which would hide what the server says. */
const openSocket = async () => {
  const socket = new WebSocket(`ws://127.0.0.1:${server.ports.realtime}/.ws?v=5`);
  const closed = new Promise<true>(resolve => socket.on('close', () => resolve(true)));
  const answers: unknown[] = [];
  socket.on('message', (frame: Buffer) => {
    const { d } = JSON.parse(frame.toString()) as { d: { r?: number; b?: { s: string } } };
    // Only frames with a request number are answers; what the server sends on its own is skipped.
    // Requests must therefore count from 1, since 0 would be dropped here as well.
    if (d.r) answers.push(d.b?.s);
  });
  await new Promise(resolve => socket.on('open', resolve));
  const ask = (r: number, a: string, b: object) => socket.send(JSON.stringify({ t: 'd', d: { r, a, b } }));
  return { socket, closed, answers, ask };
};

test('a picture on a foreign page opens no channel and no account', async () => {
  const { documents, accounts, functions } = server.ports;
  const addresses = [
    `${documents}/google.firestore.v1.Firestore/Listen/channel?VER=8&RID=1`,
    `${accounts}/${ACCOUNTS}:signUp`,
    `${functions}/demo-zund/us-central1/callableGrouped`,
  ];
  // A picture can cause nothing but a GET, and that is what fetch sends when no method is given.
  const answers = addresses.map(async address => (await fetch(`http://127.0.0.1:${address}`)).status);
  expect(await Promise.all(answers)).toEqual([405, 405, 400]);
});

test('an old sign-in changes no address or password', async () => {
  const { idToken } = await signUp('anna@example.org');
  // Only Date is replaced, because the requests still need timers that run. The token is then ten
  // minutes old: too old for these changes, but still good for the harmless mail at the end.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 * MINUTE });
  const change = { idToken, email: 'thief@example.org', password: NEW_PASSWORD };
  const answers = [
    await call('signUp', change),
    await call('update', change),
    await call('update', { idToken, deleteProvider: ['password'] }),
    await call('delete', { idToken }),
    await call('sendOobCode', { requestType: 'VERIFY_AND_CHANGE_EMAIL', idToken, newEmail: change.email }),
  ];
  expect(answers).toEqual(answers.map(() => 'CREDENTIAL_TOO_OLD_LOGIN_AGAIN'));
  // This one goes to the address that the account has.
  expect(await call('sendOobCode', { requestType: 'VERIFY_EMAIL', idToken })).toEqual({
    email: 'anna@example.org',
  });
});

test('a new password ends all that others could still do with the account', async () => {
  // Stands for somebody who got into the account first. What follows collects other ways to stay
  // in: a linked provider, a code for another address, and two open streams.
  const thief = await signUp('ben@example.org');
  const { user, idToken } = thief;
  const credential = GoogleAuthProvider.credential(JSON.stringify({ sub: 'thief', name: 'T' }));
  await linkWithCredential(user, credential);
  const newEmail = 'thief2@example.org';
  await call('sendOobCode', { requestType: 'VERIFY_AND_CHANGE_EMAIL', idToken, newEmail });
  // Fetched before the reset sends its own mail, and tried again after it.
  const oldCode = await lastCode();
  const documents = getFirestore(thief.app);
  connectFirestoreEmulator(documents, '127.0.0.1', server.ports.documents);
  const heard = vi.fn();
  onSnapshot(doc(documents, 'lookingForPlayers/none'), heard, () => undefined);
  // Waits for the first snapshot, so the stream is really open when the password changes.
  await expect.poll(() => heard.mock.calls.length).toBe(1);
  const realtime = await openSocket();
  realtime.ask(1, 'auth', { cred: idToken });
  await expect.poll(() => realtime.answers).toEqual(['ok']);

  const guess = (password: string) => call('signInWithPassword', { email: 'ben@example.org', password });
  // The clock stands still, however long the guesses take.
  const now = Date.now();
  server.test.now = () => now;
  // Six wrong guesses use up the attempts, and then even the right password is refused. A sign-in
  // during the block thus does not tell whether a guess was right.
  for (let i = 0; i < 6; i++) await guess('guess');
  expect(await guess(PASSWORD)).toBe('TOO_MANY_ATTEMPTS_TRY_LATER');
  server.test.now = undefined;
  // The reset works in spite of the block, and the sign-in after it succeeds at once with the new
  // password.
  expect(await resetPassword('ben@example.org')).toMatchObject({ email: 'ben@example.org' });

  const owner = await signInWithEmailAndPassword(server.join().auth, 'ben@example.org', NEW_PASSWORD);
  expect(owner.user.providerData.map(({ providerId }) => providerId)).toEqual(['password']);
  expect(await call('update', { oobCode: oldCode })).toBe('INVALID_OOB_CODE');
  // The linked credential no longer leads to the old account: it signs in as a different user.
  const stranger = await signInWithCredential(server.join().auth, credential);
  expect(stranger.user.uid).not.toBe(user.uid);
  // Resolves only when the server closes the connection; if it stayed open, the test would time
  // out.
  await realtime.closed;
  // With its stream the client finds that its token has ended, and signs out.
  await expect.poll(() => thief.auth.currentUser).toBeNull();
  await terminate(documents);
});

test('a token ends with its account', async () => {
  const { idToken, user } = await signUp('cleo@example.org');
  // Sends the old token by hand, since the client gives it up once the account is deleted.
  const run = async (type: string) => {
    const address = `http://127.0.0.1:${server.ports.functions}/demo-zund/us-central1/callableGrouped`;
    const headers = { authorization: `Bearer ${idToken}`, 'content-type': 'application/json' };
    const body = JSON.stringify({ data: { _groupedType: type } });
    return (await fetch(address, { method: 'POST', headers, body })).status;
  };
  await user.delete();
  // Only the deletion may be sent again.
  expect([await run('USER_UPDATE'), await run('USER_DELETE_ACCOUNT')]).toEqual([401, 200]);
});

test('codes for a phone cannot be asked for without end', async () => {
  const ask = () => call('sendVerificationCode', { phoneNumber: '+491701234567' });
  // Five codes are granted for the number and the sixth request is refused.
  for (let i = 0; i < 5; i++) expect(await ask()).toHaveProperty('sessionInfo');
  expect(await ask()).toBe('TOO_MANY_ATTEMPTS_TRY_LATER');
});

test('conditions and hashes say nothing about what the caller may not read', async () => {
  const { app, idToken, user } = await signUp('dora@example.org');
  const other = await signUp('emil@example.org');
  const documents = getFirestore(app);
  connectFirestoreEmulator(documents, '127.0.0.1', server.ports.documents);
  // An update carries the condition that the document exists, and this one does not. The answer
  // must be the missing permission, since "not found" would tell the caller which documents there
  // are.
  await expect(updateDoc(doc(documents, 'bans/none'), { a: 1 })).rejects.toMatchObject({
    code: 'permission-denied',
  });
  await terminate(documents);

  const { socket, answers, ask } = await openSocket();
  ask(1, 'auth', { cred: idToken });
  // A write with a hash goes through only if the hash fits the present value. On another user's
  // node the permission has to be checked first; otherwise the answer would show whether the guess
  // was right. On the caller's own node the wrong hash may be named as the reason.
  ask(2, 'p', { p: `/usersPrivate/${other.user.uid}/locale`, d: 'en', h: 'guess' });
  ask(3, 'p', { p: `/usersPrivate/${user.uid}/locale`, d: 'en', h: 'guess' });
  await expect.poll(() => answers).toEqual(['ok', 'permission_denied', 'datastale']);
  socket.terminate();
});

test('a long message of somebody who has not signed in is not even read', async () => {
  const { socket, closed } = await openSocket();
  // A bare number announces that so many frames follow as one message. The server closes the
  // connection at the announcement, without waiting for them.
  socket.send('100');
  await closed;

  const { documents, functions } = server.ports;
  const post = async (address: string, body: string) =>
    (await fetch(`http://127.0.0.1:${address}`, { method: 'POST', body })).status;
  // None of it is JSON: whoever reads it says so.
  const long = '{'.repeat(2 ** 21);
  // The three addresses refuse two megabytes for different reasons: the size, the missing
  // permission and the missing sign-in. Had the body been parsed, the answer would have been about
  // bad JSON.
  expect(await post(`${documents}/google.firestore.v1.Firestore/Write/channel?VER=8&RID=1`, long)).toBe(413);
  expect(await post(`${documents}/v1/projects/p/databases/d/documents:commit`, long)).toBe(403);
  expect(await post(`${functions}/p/us-central1/callableGrouped`, long)).toBe(401);
  // Looking for the token's end must not take minutes.
  const blanks = `headers=authorization:a${'+'.repeat(2 ** 19)}b`;
  // In form data a plus sign stands for a blank, so the header holds 524,288 blanks between two
  // letters. A pattern that tries anew from each blank would need time that grows with the square
  // of their number.
  expect(await post(`${documents}/google.firestore.v1.Firestore/Write/channel?VER=8&RID=1`, blanks)).toBe(
    200,
  );
});
