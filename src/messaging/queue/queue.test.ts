/*
 * Runs the message queue over a local database and a scripted server. A test writes rows, starts
 * the queue and reads from the recorded calls what was sent and in which order; it can replace
 * `server.answer` on the way to lose the connection or refuse a message. The queue works by itself
 * in the background, so the calls are polled for.
 */
import { afterEach, expect, test } from 'vitest';
import { wait } from '../../core/wait';
import { createDeviceDb } from '../../data/app/databases';
import { generateId } from '../../data/db/generateId';
import { createMessageQueue } from './messageQueue';

/**
 * The rows hold plain numbers, which have to match MESSAGE_STATUS, or the queue would not find
 * them.
 */
const PENDING = 0;
const SYNC = 1;
const ERROR = 2;
/**
 * The queue has to take this one for a lost connection and keep the row waiting, but the next for
 * a refusal, which marks the row as ERROR.
 */
const NO_NETWORK = Object.assign(new Error('internal'), { code: 'internal' });
const REFUSED = Object.assign(new Error('zund/sendMessage/notAllowed'), { code: 'permission-denied' });

const open: (() => unknown)[] = [];
afterEach(async () => {
  for (const close of open.splice(0)) await close();
});

/** A queue over a database of its own, and a server that answers as `answer` says. */
const openQueue = (answerWait = 60_000) => {
  const db = createDeviceDb(`queue ${generateId()}`);
  const messages = db.collection('messages');
  const calls: object[] = [];
  const server = { answer: async (_id: string): Promise<unknown> => undefined };
  const take = (name: string) => async (args: { messageId: string }) => {
    calls.push({ name, ...args });
    // Looked up at each call, so a replaced `answer` counts at once. The call is recorded before,
    // so `sent()` already includes it inside `answer`.
    return server.answer(args.messageId);
  };
  const start = createMessageQueue({
    messages,
    calls: { send: take('send'), update: take('update'), remove: take('remove') },
    build: '7',
    retryWait: 20,
    answerWait,
  });
  // `second` sets the number and both times alike; `fields` comes last and can set them apart.
  const write = (id: string, second: number, fields: object = {}) =>
    messages.set(id, {
      ...{ campaignId: 'c', seq: second, status: PENDING, serverData: { text: id } },
      ...{ sTime: new Date(second * 1000), changedAt: new Date(second * 1000), ...fields },
    });
  open.push(() => db.close());
  return {
    ...{ messages, calls, server, write },
    sent: () => calls.map(call => (call as { messageId: string }).messageId),
    statusOf: async (id: string) => (await messages.doc(id).get())?.status,
    start: () => {
      const queue = start();
      // In front of the closing of the database, so that no queue runs on over a closed one.
      open.unshift(queue.stop);
      return queue;
    },
  };
};

test('what waits goes to the server by the oldest first, each change by its own call', async () => {
  const { calls, write, start } = openQueue();
  // Written last, on a clock that had gone back.
  await write('late', 9, { sTime: new Date(0), changedAt: new Date(0) });
  await write('edited', 1, { change: 1, serverData: { text: 'new', character: null } });
  await write('deleted', 2, { change: 3, serverData: { deleteType: 3 } });
  // Equal times, written in the wrong order: the numbers decide, and the rows leave as 1, 2, 7, 8,
  // 9.
  await write('tied2', 3, { sTime: new Date(3000), seq: 8 });
  await write('tied1', 3, { sTime: new Date(3000), seq: 7 });
  // None of these three may reach the server: two are not PENDING, and the last has no serverData.
  await write('synced', 0, { status: SYNC });
  await write('failed', 0, { status: ERROR });
  await write('broken', 0, { serverData: null });
  start();
  const of = (messageId: string) => ({ campaignId: 'c', messageId });
  await expect
    .poll(() => calls)
    .toEqual([
      { name: 'update', ...of('edited'), message: { text: 'new', character: null, build: '7' } },
      { name: 'remove', ...of('deleted'), deleteType: 3 },
      { name: 'send', ...of('tied1'), message: { text: 'tied1', build: '7' } },
      { name: 'send', ...of('tied2'), message: { text: 'tied2', build: '7' } },
      { name: 'send', ...of('late'), message: { text: 'late', build: '7' } },
    ]);
});

test('without a connection everything waits in its order; a refusal holds up nobody', async () => {
  const { server, write, start, sent, statusOf } = openQueue();
  server.answer = async () => Promise.reject(NO_NETWORK);
  for (const [i, id] of ['a', 'b', 'c'].entries()) await write(id, i);
  const queue = start();
  await expect.poll(() => sent().length).toBeGreaterThan(2);
  // Each failure puts `a` back in front and ends the round, so `b` is never tried.
  expect(new Set(sent())).toEqual(new Set(['a']));
  const before = sent().length;
  server.answer = async id => (id === 'b' ? Promise.reject(REFUSED) : undefined);
  queue.wake();
  await expect.poll(() => sent().slice(before)).toEqual(['a', 'b', 'c']);
  // Sent rows stay PENDING, as no loader runs here to replace them with the server's copy.
  expect(await Promise.all(['a', 'b', 'c'].map(statusOf))).toEqual([PENDING, ERROR, PENDING]);

  // What was sent is not sent again until the app starts anew; the refused one waits for the user.
  queue.wake();
  await write('d', 9);
  await expect.poll(() => sent().slice(before)).toEqual(['a', 'b', 'c', 'd']);
  queue.stop();
  start();
  // The new queue remembers nothing as sent, so all that is still PENDING goes again. The 4 skips
  // the calls for a, b, c and d.
  await expect.poll(() => sent().slice(before + 4)).toEqual(['a', 'c', 'd']);
});

test.each([
  ['after a while', 20],
  ['when the connection returns', 60_000],
])('a call without an answer is made again before the next one: %s', async (_, answerWait) => {
  const { server, write, start, sent, statusOf } = openQueue(answerWait);
  // The first call never settles; from the second on they succeed.
  server.answer = () => (sent().length > 1 ? Promise.resolve() : new Promise(() => undefined));
  for (const [i, id] of ['a', 'b'].entries()) await write(id, i);
  const queue = start();
  await expect.poll(sent).toContain('a');
  // With a limit of a minute, only waking the queue ends the wait in time for the poll.
  if (answerWait > 1000) queue.wake();
  await expect.poll(sent).toEqual(['a', 'a', 'b']);
  expect(await statusOf('a')).toBe(PENDING);
});

test('a row that changes while its sending fails keeps its place', async () => {
  const { messages, server, write, start, sent } = openQueue();
  for (const [i, id] of ['a', 'b'].entries()) await write(id, i);
  let tries = 0;
  server.answer = async id => {
    if (tries++) return;
    // This reports `a` again while it is being sent, which puts it behind `b` in the waiting list.
    // The failure must move it to the front: from b, a to a, b.
    await messages.update(id, { read: 1 });
    await wait(50);
    throw NO_NETWORK;
  };
  start();
  await expect.poll(sent).toEqual(['a', 'a', 'b']);
});

test('the copy of the server decides over a failed answer, and a change made meanwhile is sent too', async () => {
  const { messages, server, write, start, sent, statusOf } = openQueue();
  server.answer = async id => {
    if (sent().length > 1) return;
    // `changedAt` moves from 1000 to 9000, so the failure belongs to an older change: the row is
    // not marked as ERROR, and the edit is sent as a second call.
    await messages.update(id, { status: SYNC });
    // The user edits the message at once, before anybody has seen it as sent.
    await messages.update(id, { status: PENDING, change: 1, changedAt: new Date(9000) });
    throw new Error('deadline exceeded');
  };
  await write('a', 1);
  start();
  await expect.poll(sent).toEqual(['a', 'a']);
  expect(await statusOf('a')).toBe(PENDING);

  server.answer = async id => {
    await messages.update(id, { status: SYNC });
    // The row is no longer PENDING by now, so the refusal must leave it as it is.
    throw REFUSED;
  };
  await write('b', 2);
  await expect.poll(sent).toEqual(['a', 'a', 'b']);
  // Once `c` is sent the queue has finished with `b`, so its status can be checked.
  await write('c', 3);
  await expect.poll(sent).toEqual(['a', 'a', 'b', 'c']);
  expect(await statusOf('b')).toBe(SYNC);
});
