/*
 * Tests proveNoRobot without a browser: spies on Linking, AppState and opener catch what it
 * registers and opens, and the tests then play the link back and the return to the app by hand.
 * Each test starts with a new cloud without local servers, and the one that is open last is closed
 * after it.
 */
import { AppState, Linking } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Cloud, type CloudSettings, createCloud, setCloud } from '../../core/cloud';
import { opener } from '../../platform/opener';
import { proveNoRobot } from './robotCheck';

let cloud: Cloud;
/**
 * The random part gives each cloud its own name, since the second test opens two.
 */
const openCloud = (local: CloudSettings['local']) => {
  const databaseURL = 'https://p-default-rtdb.firebaseio.com';
  const options = { projectId: 'p', apiKey: 'k/1', authDomain: 'p.firebaseapp.com', databaseURL };
  cloud = createCloud({ options, local }, `robotCheck-${Math.random()}`);
  setCloud(cloud);
};
/**
 * Set when proveNoRobot starts to watch the app state; a call reports that the app is in front
 * again.
 */
let comeBack: () => void;
beforeEach(() => {
  openCloud({});
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_, report) => {
    comeBack = () => report('active');
    return { remove: () => undefined };
  });
});
afterEach(async () => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  await cloud.close();
});

/** Answers the question that the browser was opened with. */
const ask = async () => {
  // Replaced once the listener is registered. The function returned below reads the variable at
  // the time of the call, so it reaches that listener.
  let send: (event: { url: string }) => void = () => undefined;
  const remove = vi.fn();
  vi.spyOn(Linking, 'addEventListener').mockImplementation((_, listener) => {
    send = listener;
    return { remove } as never;
  });
  const open = vi.spyOn(opener, 'open').mockResolvedValue();
  // Not awaited, because it settles only after the link or the return that the test brings about
  // later.
  const proof = proveNoRobot();
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  // The key k/1 has to arrive as k%2F1, or its slash would look like the one that separates it
  // from the question.
  const [, question] = /^https:\/\/p\.firebaseapp\.com\/robot-check\.html#(\w{20,})\/k%2F1$/.exec(
    open.mock.lastCall?.[0] ?? '',
  ) ?? ['', ''];
  return { proof, question, remove, send: (url: string) => send({ url }) };
};

test('the browser answers the question that was asked, and no other', async () => {
  const { proof, question, remove, send } = await ask();
  // This link carries another question and the next is no answer at all, so both are passed over.
  // Coming back only starts the wait, and the third link still arrives in time.
  send('zund://robot-check/another/stolen');
  send('https://zund.example.org/campaign/1');
  comeBack();
  send(`zund://robot-check/${question}/a%2Fb`);
  expect(await proof).toBe('a/b');
  expect(remove).toHaveBeenCalledOnce();
});

test('who comes back without an answer has given up, and a local server wants none', async () => {
  // With these two faked, runAllTimers ends the three seconds of patience at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { proof } = await ask();
  comeBack();
  vi.runAllTimers();
  expect(await proof).toBeUndefined();
  // Closed here because openCloud overwrites the variable, and afterEach closes only what it holds
  // then.
  await cloud.close();
  openCloud({ auth: { host: '127.0.0.1', port: 1 } });
  expect(await proveNoRobot()).toBe('app');
});
