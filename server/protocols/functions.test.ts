import { createUserWithEmailAndPassword } from 'firebase/auth';
import { httpsCallable } from 'firebase/functions';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Operation, Refusal } from '../operations/cloud';
import { Fault } from '../store/documents/fault';
import { openTestServer, type TestServer } from '../testServer';

let count = 0;
const grouped: Record<string, Operation> = {
  COUNT: async ({ uid, now }, { by }) => {
    count += Number(by);
    return { uid, count, at: now(), missing: undefined };
  },
  NOTHING: async () => undefined,
  REFUSE: async () => {
    throw new Refusal('failed-precondition', 'zund/campaignFull');
  },
  WAIT: async () => {
    throw new Fault('UNAVAILABLE', 'The disk is full');
  },
  BREAK: async () => {
    throw new Error('a secret detail');
  },
};
const direct: Record<string, Operation> = { sendFeedback: async ({ uid }) => uid };

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer({ functions: { grouped, direct, open: new Set(['sendFeedback']) } });
});
afterAll(() => server.close());

const join = async () => {
  const { auth, functions } = server.join();
  const { user } = await createUserWithEmailAndPassword(auth, `${Math.random()}@example.org`, 'secret1');
  const call = async (type: string, args: object = {}) =>
    (await httpsCallable(functions, 'callableGrouped')({ _groupedType: type, ...args })).data;
  return { uid: user.uid, call };
};

test('an operation knows its caller, and always answers', async () => {
  const { uid, call } = await join();
  expect(await call('COUNT', { by: 2 })).toEqual({ uid, count: 2, at: expect.any(Number), missing: null });
  expect(await call('NOTHING')).toBeNull();
  const { functions } = server.join();
  expect((await httpsCallable(functions, 'sendFeedback')()).data).toBe('');
  await expect(httpsCallable(functions, 'callableGrouped')({ _groupedType: 'COUNT' })).rejects.toMatchObject({
    code: 'functions/unauthenticated',
  });
});

test('failures say what the app may know, and never "internal"', async () => {
  const { call } = await join();
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const cases: [type: string, args: object, code: string, message: RegExp][] = [
    ['REFUSE', {}, 'failed-precondition', /^zund\/campaignFull/],
    ['WAIT', {}, 'unavailable', /^UNAVAILABLE/],
    ['BREAK', {}, 'unknown', /^The server failed/],
    ['toString', {}, 'not-found', /no such/],
    ['COUNT', { by: 1, text: 'x'.repeat(11 * 1024 * 1024) }, 'invalid-argument', /too large/],
  ];
  for (const [type, args, code, message] of cases) {
    await expect(call(type, args)).rejects.toMatchObject({
      code: `functions/${code}`,
      message: expect.stringMatching(message),
    });
  }
  expect(log.mock.calls.flat()).toEqual([
    expect.any(String),
    expect.objectContaining({ message: 'a secret detail' }),
  ]);
  log.mockRestore();
});

test('a test can refuse an operation, or lose its answer after the work is done', async () => {
  const { call } = await join();
  const before = count;
  server.test.operations.COUNT = { refuse: { code: 'permission-denied', message: 'zund/notAllowed' } };
  await expect(call('COUNT', { by: 1 })).rejects.toMatchObject({ code: 'functions/permission-denied' });
  expect(count).toBe(before);
  server.test.operations.COUNT = { loseAnswer: true, delay: 5 };
  await expect(call('COUNT', { by: 1 })).rejects.toMatchObject({ code: 'functions/internal' });
  expect(count).toBe(before + 1);
  delete server.test.operations.COUNT;
});
