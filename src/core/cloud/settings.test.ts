import { expect, it, vi } from 'vitest';
import { createRemoteConfig } from './remoteConfig';
import { getBundlerHostname, getLocalServices } from './settings';

/** A project that does not answer, asked by a device that knows its values from before. */
vi.mock('firebase/remote-config', () => ({
  getRemoteConfig: () => ({}),
  ensureInitialized: async () => undefined,
  fetchAndActivate: () => new Promise(() => undefined),
  getAll: () => ({ VERSION_MIN: { asString: () => '2.0.0' } }),
}));

it.each([
  ['http://192.168.0.7:8081/index.bundle?platform=ios', '192.168.0.7'],
  ['https://zund.example/chat', 'zund.example'],
  ['index.android.bundle', 'localhost'],
  [undefined, 'localhost'],
])('code from %s came from %s', (address, host) => {
  expect(getBundlerHostname(address)).toBe(host);
});

it.each([
  ['', []],
  ['all', ['auth', 'firestore', 'functions']],
  ['true', ['auth', 'firestore', 'functions']],
  ['auth, functions', ['auth', 'functions']],
])('FIREBASE_LOCAL "%s" chooses %j', (selection, names) => {
  expect(Object.keys(getLocalServices(selection, 'localhost'))).toEqual(names);
});

it('reads given remote configuration as the cloud does', () => {
  const config = createRemoteConfig({} as never, { SHOW: 'true', SECONDS: '600', NAME: 'x' });
  expect(config.getValue('SHOW').asBoolean()).toBe(true);
  expect(config.getValue('SECONDS').asNumber()).toBe(600);
  expect(config.getValue('NAME').asBoolean()).toBe(false);
  for (const absent of ['OTHER', 'toString']) {
    const value = config.getValue(absent);
    expect([value.asString(), value.asNumber(), value.asBoolean()]).toEqual(['', 0, false]);
  }
});

it('has the values of an earlier run while the project does not answer', async () => {
  const config = createRemoteConfig({} as never);
  void config.fetch();
  await expect.poll(() => config.getValue('VERSION_MIN').asString()).toBe('2.0.0');
});
