import { getAuth, type UserRecord } from 'firebase-admin/auth';
import { getRemoteConfig } from 'firebase-admin/remote-config';
import type { Host, HostAccount } from '../../admin/host';
import { findAccount, toAccount } from './accounts';
import type { Project } from './connect';
import { readRemoteValues } from './settings';

const toHostAccount = (user: UserRecord): HostAccount => ({
  ...toAccount(user),
  createdAt: Date.parse(user.metadata.creationTime),
});

/** The host's commands on a real project. */
export const hostOfProject = ({ app, cloud }: Pick<Project, 'app' | 'cloud'>): Host => {
  const auth = getAuth(app);
  return {
    cloud,
    now: Date.now,
    accounts: {
      find: async who => {
        const found = await findAccount(who.includes('@') ? auth.getUserByEmail(who) : auth.getUser(who));
        return found && toHostAccount(found);
      },
      list: async () => {
        const all: HostAccount[] = [];
        let page: string | undefined;
        do {
          const { users, pageToken } = await auth.listUsers(1000, page);
          all.push(...users.map(toHostAccount));
          page = pageToken;
        } while (page);
        return all.sort((one, other) => one.createdAt - other.createdAt);
      },
    },
    settings: {
      values: () => readRemoteValues(getRemoteConfig(app)),
      set: async (name, value) => {
        const config = getRemoteConfig(app);
        const template = await config.getTemplate();
        if (value === undefined) delete template.parameters[name];
        else template.parameters[name] = { ...template.parameters[name], defaultValue: { value } };
        await config.publishTemplate(template);
      },
    },
  };
};
