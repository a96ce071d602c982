import type { HostData } from '../hostData';
import type { Account, Cloud } from '../operations/cloud';

export interface HostAccount extends Account {
  createdAt: number;
}

/** What the host's commands work on, in a data folder as in a real project. */
export interface Host {
  cloud: Cloud;
  now: () => number;
  accounts: {
    /** By id or mail address. */
    find: (who: string) => Promise<HostAccount | undefined>;
    /** The oldest first. */
    list: () => Promise<HostAccount[]>;
  };
  settings: {
    values: () => Promise<Record<string, string>>;
    /** Without a value the app's own default holds again. */
    set: (name: string, value: string | undefined) => Promise<void>;
  };
}

export const hostOfFolder = ({ cloud, now, accounts, settings }: HostData): Host => ({
  cloud,
  now,
  accounts: {
    find: async who => accounts.get(who) ?? accounts.byEmail(who.toLowerCase()),
    list: async () => accounts.list(),
  },
  settings: {
    values: async () => settings.remoteValues(),
    set: async (name, value) => settings.setRemoteValue(name, value),
  },
});
