/*
 * Drives the accounts service through the real Firebase client, and by hand where the client has
 * no fitting call. All tests share one server, so each uses addresses of its own and puts back any
 * switch or clock it has changed. Mails and text messages are read from the server's outbox, from
 * which the tests take links and codes as a person would. Several tests use two sessions of one
 * account, to see what a change in one does to the other.
 */
import {
  applyActionCode,
  createUserWithEmailAndPassword,
  deleteUser,
  EmailAuthProvider,
  FacebookAuthProvider,
  fetchSignInMethodsForEmail,
  GoogleAuthProvider,
  reauthenticateWithCredential,
  reload,
  sendEmailVerification,
  sendPasswordResetEmail,
  signInWithCredential,
  signInWithCustomToken,
  signInWithEmailAndPassword,
  unlink,
  updateEmail,
  updatePassword,
  updateProfile,
} from 'firebase/auth';
import { ref, set } from 'firebase/database';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openTestServer, type TestServer } from '../../testServer';
import { createSigner, loadSecret } from './tokens';

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer();
});
afterAll(() => server.close());

const PASSWORD = 'correct horse';
/**
 * Each sign-up joins the server anew, so that two people in one test have separate sessions.
 */
const signUp = async (email: string) => {
  const { auth } = server.join();
  return createUserWithEmailAndPassword(auth, email, PASSWORD).then(({ user }) => ({ auth, user }));
};
/**
 * The first message of the outbox is taken for the latest, so this has to be called before another
 * one is sent. Without a link it gives an empty string, on which `fetch` fails.
 */
const link = async () => /http\S+/.exec((await server.outbox())[0]?.text ?? '')?.[0] ?? '';
/**
 * The status is not looked at: a refusal comes back as a body with `error`, which the tests
 * compare.
 */
const post = async (call: string, body: object) => {
  const address = `http://127.0.0.1:${server.ports.accounts}/identitytoolkit.googleapis.com/v1/accounts:${call}`;
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(body) });
  return (await answer.json()) as Record<string, unknown>;
};
/**
 * The result must be awaited, or the test could end before the comparison has been made.
 */
const rejects = (work: Promise<unknown>, code: string) =>
  expect(work).rejects.toMatchObject({ code: `auth/${code}` });

test('a new account becomes a verified one through the link in the outbox', async () => {
  const { user } = await signUp('Anna@Example.org');
  expect(user).toMatchObject({ email: 'anna@example.org', emailVerified: false, isAnonymous: false });
  await sendEmailVerification(user, { url: 'https://zund.example.org/' });
  const page = await (await fetch(await link())).text();
  expect(page).toContain('is verified');
  // Anybody can have the mail of a new password sent, with a page of their own in its link.
  expect(page).not.toContain('example.org');
  // The client's user is a copy from the sign-up and learns of the verification only by loading
  // again.
  await reload(user);
  expect(user.emailVerified).toBe(true);
  // Loaded again, the page says the same.
  expect(await (await fetch(await link())).text()).toContain('is verified');
  // `true` forces a new token, as the claims of the earlier one date from before the verification.
  expect((await user.getIdTokenResult(true)).claims.email_verified).toBe(true);
});

test('wrong answers are told apart, and guessing slows down', async () => {
  const { auth } = await signUp('ben@example.org');
  // Capitals do not make it another address.
  await rejects(createUserWithEmailAndPassword(auth, 'BEN@example.org', PASSWORD), 'email-already-in-use');
  for (const address of ['no address', 'ben@example,org'])
    await rejects(createUserWithEmailAndPassword(auth, address, PASSWORD), 'invalid-email');
  await rejects(createUserWithEmailAndPassword(auth, 'new@example.org', 'short'), 'weak-password');
  await rejects(signInWithEmailAndPassword(auth, 'nobody@example.org', PASSWORD), 'user-not-found');
  // The clock stands still, however long the guesses take.
  const now = Date.now();
  server.test.now = () => now;
  for (let i = 0; i < 5; i++)
    await rejects(signInWithEmailAndPassword(auth, 'ben@example.org', 'guess'), 'wrong-password');
  // After five wrong guesses even the right password is refused.
  await rejects(signInWithEmailAndPassword(auth, 'ben@example.org', PASSWORD), 'too-many-requests');
  // One minute later, by the server's clock, the same password is accepted.
  server.test.now = () => now + 60_000;
  await signInWithEmailAndPassword(auth, 'ben@example.org', PASSWORD);
  // The server is shared, so the tests that follow need the real clock back.
  server.test.now = undefined;
});

test('a forgotten password is replaced through the outbox, and old sessions end', async () => {
  const { auth, user } = await signUp('cleo@example.org');
  // With the server's own secret the test can sign tokens that the server takes for its own.
  const signer = createSigner(loadSecret(server.dataFolder));
  // Read before the password changes, so these claims belong to a session that is about to end.
  const claims = signer.read(await user.getIdToken());
  await sendPasswordResetEmail(auth, 'cleo@example.org', { url: 'http://localhost:8081/' });
  const address = await link();
  expect(await (await fetch(address)).text()).toContain('<form');
  const choose = (newPassword: string) =>
    fetch(address, { method: 'POST', body: new URLSearchParams({ newPassword }) });
  // A refused password does not use up the link: the same address serves again below.
  expect((await choose('short')).status).toBe(400);
  // The sign-in form would refuse it.
  expect((await choose('x'.repeat(31))).status).toBe(400);
  expect(await (await choose('a new password')).text()).toContain('href="http://localhost:8081/"');
  await rejects(user.getIdToken(true), 'user-token-expired');
  // Of a server that did not name the millisecond.
  const idToken = signer.sign({ ...claims, issued: undefined, iat: Math.floor(Date.now() / 1000) - 60 });
  expect(await post('lookup', { idToken })).toMatchObject({ error: { message: 'TOKEN_EXPIRED' } });
  await rejects(signInWithEmailAndPassword(auth, 'cleo@example.org', PASSWORD), 'wrong-password');
  await signInWithEmailAndPassword(auth, 'cleo@example.org', 'a new password');
});

test('mails and the pages behind them speak the language of the device, and then the one that was chosen', async () => {
  const { auth, database } = server.join();
  const { user } = await createUserWithEmailAndPassword(auth, 'dana@example.org', PASSWORD);
  auth.languageCode = 'de-DE';
  await sendEmailVerification(user);
  // The region is no hindrance: `de-DE` gets the German text.
  expect((await server.outbox())[0]).toMatchObject({ subject: 'Bestätige deine E-Mail-Adresse' });
  const address = await link();
  const openPage = async (from: string) => (await fetch(from)).text();
  expect(await openPage(address)).toContain('Deine E-Mail-Adresse ist bestätigt');
  // The added `x` makes the code unknown, yet the page must still answer in German.
  expect(await openPage(address.replace('oobCode=', 'oobCode=x'))).toContain(
    'Dieser Link wurde schon benutzt',
  );
  // The device still says `de-DE`, so an Italian page shows that the stored choice goes first.
  await set(ref(database, `usersPrivate/${user.uid}/locale`), 'it');
  await sendPasswordResetEmail(auth, 'dana@example.org');
  expect(await (await fetch(await link())).text()).toMatch(/<html lang="it">[^]*Nuova password/);
});

test('a person changes name, password and address, and deletes the account', async () => {
  const { auth, user } = await signUp('dora@example.org');
  await updateProfile(user, { displayName: 'Dora' });
  await updatePassword(user, 'another one');
  await updateEmail(user, 'dora@example.com');
  // Signing in again with both new values shows that neither change has undone the other.
  await reauthenticateWithCredential(user, EmailAuthProvider.credential('dora@example.com', 'another one'));
  await reload(user);
  expect(user).toMatchObject({ displayName: 'Dora', email: 'dora@example.com' });
  // What follows must come from storage: the old session still renews its token, and the new
  // password still works.
  await server.restart();
  await user.getIdToken(true);
  const elsewhere = server.join().auth;
  const { user: same } = await signInWithEmailAndPassword(elsewhere, 'dora@example.com', 'another one');
  await deleteUser(user);
  // The other session learns of the deletion on its next call, and the client then signs itself
  // out, which leaves `currentUser` null.
  await rejects(reload(same), 'user-token-expired');
  expect(elsewhere.currentUser).toBeNull();
  await rejects(signInWithEmailAndPassword(auth, 'dora@example.com', 'another one'), 'user-not-found');
});

test('a phone number joins one account by the code of a text message', async () => {
  // In Node the client has no phone sign-in, so its two calls are made by hand.
  const ask = async () => {
    // Each call starts a new session with a code of its own, so the two must be kept together.
    const { sessionInfo } = await post('sendVerificationCode', { phoneNumber: '+491701234567' });
    const code = /\d{6}/.exec((await server.outbox())[0]?.text ?? '')?.[0] ?? '';
    return { sessionInfo, code };
  };
  const { user } = await signUp('emil@example.org');
  const idToken = await user.getIdToken();
  const sent = await ask();
  // The wrong code has to differ from the one sent: if that happens to be 111111, 222222 is used.
  const wrong = { ...sent, code: sent.code === '111111' ? '222222' : '111111', idToken };
  expect(await post('signInWithPhoneNumber', wrong)).toMatchObject({ error: { message: 'INVALID_CODE' } });
  // One wrong code does not end the session, so the right one still works with it.
  await post('signInWithPhoneNumber', { ...sent, idToken });
  await reload(user);
  expect(user.phoneNumber).toBe('+491701234567');
  // The session was used up by the success above, so even its right code is refused now.
  expect(await post('signInWithPhoneNumber', sent)).toMatchObject({
    error: { message: 'INVALID_SESSION_INFO' },
  });

  const other = await signUp('frida@example.org');
  // The number already belongs to the first account. The second one does not get it, and the
  // answer is a temporary proof instead of an error.
  const taken = await post('signInWithPhoneNumber', {
    ...(await ask()),
    idToken: await other.user.getIdToken(),
  });
  expect(taken).toEqual({ temporaryProof: expect.any(String), phoneNumber: '+491701234567' });
  // Without an `idToken` the number itself signs in, and leads to the account that has it.
  expect(await post('signInWithPhoneNumber', await ask())).toMatchObject({
    localId: user.uid,
    isNewUser: false,
  });

  const guesses = await ask();
  // Five wrong codes end the session, unlike the single one above, so the right code comes too
  // late.
  for (let i = 0; i < 5; i++) await post('signInWithPhoneNumber', { ...guesses, code: 'guess' });
  expect(await post('signInWithPhoneNumber', guesses)).toMatchObject({
    error: { message: 'INVALID_SESSION_INFO' },
  });

  await unlink(user, 'phone');
  expect(user.phoneNumber).toBeNull();
});

test('accounts of providers join by an address that is proven on both sides', async () => {
  // The test server is given plain JSON where a provider's token would stand. Only `sub` differs
  // between the two providers.
  const person = (sub: string) =>
    JSON.stringify({ sub, email: 'gina@example.org', email_verified: true, name: 'Gina' });
  const { auth, user } = await signUp('gina@example.org');
  await rejects(
    signInWithCredential(auth, FacebookAuthProvider.credential(person('f1'))),
    'account-exists-with-different-credential',
  );
  // The refused attempt has left no trace: the password is still the only way in.
  expect(await fetchSignInMethodsForEmail(auth, 'gina@example.org')).toEqual(['password']);

  // Nobody had proven the address, so whoever chose the password loses the account to its owner.
  const google = await signInWithCredential(server.join().auth, GoogleAuthProvider.credential(person('g1')));
  // The same `uid` shows that the existing account was joined and no second one made.
  expect(google.user).toMatchObject({ uid: user.uid, emailVerified: true });
  await rejects(signInWithEmailAndPassword(auth, 'gina@example.org', PASSWORD), 'wrong-password');
  // The session opened with the old password ends together with it.
  await rejects(user.getIdToken(true), 'user-token-expired');
});

test('no token but ours counts', async () => {
  const { auth, user } = await signUp('hugo@example.org');
  const { uid } = (await signUp('ida@example.org')).user;
  const [head, body, signature] = (await user.getIdToken()).split('.');
  const claims = JSON.parse(Buffer.from(body ?? '', 'base64url').toString()) as object;
  // These are the claims of one person with the `uid` of another, under a signature made for the
  // unchanged body.
  const forged = Buffer.from(JSON.stringify({ ...claims, sub: uid })).toString('base64url');
  const lookUp = (idToken: string) => post('lookup', { idToken });
  const refused = { error: { message: 'INVALID_ID_TOKEN' } };
  // The untouched token is accepted, so the refusals below come from what was changed.
  expect(await lookUp(`${head}.${body}.${signature}`)).toHaveProperty('users');
  expect(await lookUp(`${head}.${forged}.${signature}`)).toMatchObject(refused);
  // A head that names no algorithm, with an empty signature, must not get round the check.
  expect(await lookUp(`${Buffer.from('{"alg":"none"}').toString('base64url')}.${forged}.`)).toMatchObject(
    refused,
  );
  // A refresh token does not pass for an ID token.
  expect(await lookUp(user.refreshToken)).toMatchObject(refused);
  await rejects(applyActionCode(auth, 'made-up'), 'invalid-action-code');
  const postBody = new URLSearchParams({ providerId: 'password', id_token: '{"sub":"hugo@example.org"}' });
  expect(await post('signInWithIdp', { postBody: postBody.toString() })).toMatchObject({
    error: { message: 'INVALID_PROVIDER_ID' },
  });
});

test('the administrator and custom tokens work only where a test allows them', async () => {
  // Unlike `post`, this calls the paths below a project and sends the administrator's header.
  const manage = async (call: string, body: object) => {
    const address = `http://127.0.0.1:${server.ports.accounts}/identitytoolkit.googleapis.com/v1/projects/p/accounts${call}`;
    const headers = { authorization: 'Bearer owner' };
    const answer = await fetch(address, { method: 'POST', headers, body: JSON.stringify(body) });
    return (await answer.json()) as Record<string, unknown>;
  };
  const { auth } = server.join();
  // The header alone is not enough while `administrator` is not switched on, and neither is a
  // custom token.
  expect(await manage('', { localId: 'jon' })).toMatchObject({ error: { message: 'PERMISSION_DENIED' } });
  await rejects(signInWithCustomToken(auth, '{"uid":"jon"}'), 'invalid-custom-token');

  server.test.administrator = true;
  await manage('', { localId: 'jon', email: 'jon@example.org', password: PASSWORD, emailVerified: true });
  const { user } = await signInWithCustomToken(auth, '{"uid":"jon"}');
  expect(user).toMatchObject({ uid: 'jon', email: 'jon@example.org', emailVerified: true });
  // A disabled account stays stored: signing in fails, while the administrator still finds it.
  await manage(':update', { localId: 'jon', disableUser: true });
  await rejects(signInWithEmailAndPassword(auth, 'jon@example.org', PASSWORD), 'user-disabled');
  expect(await manage(':lookup', { localId: ['jon'] })).toMatchObject({ users: [{ disabled: true }] });
  await manage(':delete', { localId: 'jon' });
  // Looking for a deleted account gives an empty list and no error.
  expect(await manage(':lookup', { email: ['jon@example.org'] })).toEqual({ users: [] });
  // Switched off again, as the server outlives this test.
  server.test.administrator = false;
});
