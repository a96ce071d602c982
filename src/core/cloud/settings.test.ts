/*
 * Checks how the cloud settings are derived from addresses and selections, and how remote
 * configuration behaves before and after the project answers. The mocked service holds its answer
 * back until a test calls `project.answer`.
 */
import { expect, it, vi } from 'vitest';
import { createRemoteConfig } from './remoteConfig';
import { getBundlerHostname, getLocalServices } from './settings';

/** A project that takes its time, asked by a device that knows its values from before. */
const project = vi.hoisted(() => ({ version: '2.0.0', answer: (): void => undefined }));
vi.mock('firebase/remote-config', () => ({
  getRemoteConfig: () => ({}),
  ensureInitialized: async () => undefined,
  fetchAndActivate: () =>
    new Promise<void>(resolve => {
      project.answer = resolve;
    }),
  getAll: () => ({ VERSION_MIN: { asString: () => project.version } }),
}));

// The third address has no scheme, so the pattern finds no host. Passing undefined sets off the
// default parameter, so that row asks the device.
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
  // Every object inherits `toString`: without the own-key check the lookup would find a function.
  for (const absent of ['OTHER', 'toString']) {
    const value = config.getValue(absent);
    expect([value.asString(), value.asNumber(), value.asBoolean()]).toEqual(['', 0, false]);
  }
});

it('has the values of an earlier run until the project answers, and tells whoever shows them', async () => {
  const config = createRemoteConfig({} as never);
  const seen: string[] = [];
  const stop = config.subscribe(() => seen.push(config.getValue('VERSION_MIN').asString()));
  const fetched = config.fetch();
  // The first values are taken and the fetch is begun without a pause between, so `project.answer`
  // is the resolver by now.
  await expect.poll(() => seen).toEqual(['2.0.0']);
  // Must change before the answer, because `getAll` reads it when the values are taken again.
  project.version = '3.0.0';
  project.answer();
  await fetched;
  stop();
  expect(seen).toEqual(['2.0.0', '3.0.0']);
});
