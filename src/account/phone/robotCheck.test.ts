import { Linking } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { opener } from '../../platform/opener';
import { proveNoRobot } from './robotCheck';

const app = vi.hoisted(() => ({ isLocal: false, comeBack: () => {} }));
vi.mock('../../core/cloud', () => ({
  default: { auth: () => ({ emulatorConfig: app.isLocal ? {} : null }) },
  firebaseConfig: { authDomain: 'p.firebaseapp.com', apiKey: 'k/1' },
}));
vi.mock('../../platform/appState', () => ({
  onAppStateChange: (report: (state: string) => void) => {
    app.comeBack = () => report('active');
    return () => undefined;
  },
}));
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Answers the question that the browser was opened with. */
const ask = async () => {
  let send: (event: { url: string }) => void = () => undefined;
  const remove = vi.fn();
  vi.spyOn(Linking, 'addEventListener').mockImplementation((_, listener) => {
    send = listener;
    return { remove } as never;
  });
  const open = vi.spyOn(opener, 'open').mockResolvedValue();
  const proof = proveNoRobot();
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  const [, question] = /^https:\/\/p\.firebaseapp\.com\/robot-check\.html#(\w{20,})\/k%2F1$/.exec(
    open.mock.lastCall?.[0] ?? '',
  ) ?? ['', ''];
  return { proof, question, remove, send: (url: string) => send({ url }) };
};

test('the browser answers the question that was asked, and no other', async () => {
  const { proof, question, remove, send } = await ask();
  send('zund://robot-check/another/stolen');
  send('https://zund.example.org/campaign/1');
  app.comeBack();
  send(`zund://robot-check/${question}/a%2Fb`);
  expect(await proof).toBe('a/b');
  expect(remove).toHaveBeenCalledOnce();
});

test('who comes back without an answer has given up, and a local server wants none', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { proof } = await ask();
  app.comeBack();
  vi.runAllTimers();
  expect(await proof).toBeUndefined();
  app.isLocal = true;
  expect(await proveNoRobot()).toBe('app');
});
