import type { HostData } from '../hostData';
import type { Cloud } from './cloud';

export type TestCloud = 'store' | 'project';

/** The second run of the operations' tests says "project". */
export const CHOSEN_CLOUD: TestCloud = process.env.TEST_CLOUD === 'project' ? 'project' : 'store';

type Method<Args extends unknown[], Result> = (...args: Args) => Promise<Result>;

/**
 * What operations work on in a test: the local store, or the same data served as a project and reached as one is. There
 * is nothing to wait for: calls begin once the project is up.
 */
export const openTestCloud = (
  host: HostData,
  chosen: TestCloud = CHOSEN_CLOUD,
): { cloud: Cloud; close: () => Promise<void> | undefined } => {
  if (chosen === 'store') return { cloud: host.cloud, close: () => undefined };
  const opening = import('../production/cloud/testProject').then(code => code.openTestProject(host));
  const later =
    <Args extends unknown[], Result>(pick: (cloud: Cloud) => Method<Args, Result>): Method<Args, Result> =>
    async (...args) =>
      pick((await opening).cloud)(...args);
  const cloud: Cloud = {
    ...host.cloud,
    get: later(({ get }) => get),
    query: later(({ query }) => query),
    transaction: async run => (await opening).cloud.transaction(run),
    findListings: later(({ findListings }) => findListings),
    realtime: {
      get: later(({ realtime }) => realtime.get),
      update: later(({ realtime }) => realtime.update),
    },
    accounts: {
      get: later(({ accounts }) => accounts.get),
      update: later(({ accounts }) => accounts.update),
      remove: later(({ accounts }) => accounts.remove),
      verificationLink: later(({ accounts }) => accounts.verificationLink),
    },
    files: {
      ...host.cloud.files,
      save: later(({ files }) => files.save),
      copy: later(({ files }) => files.copy),
      remove: later(({ files }) => files.remove),
      removeAll: later(({ files }) => files.removeAll),
    },
  };
  return { cloud, close: async () => (await opening).close() };
};
