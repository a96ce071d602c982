import { REMOTE_CONFIG } from '../../src/core/constants';
import type { HostData } from '../hostData';
import { findUserId } from '../operations/account/usernames';
import { setBanned, setSupporter, setTranslator } from '../operations/standing';
import { getPrivateUser, getUser } from '../operations/users';
import { offerTranslation } from './translation';

/** The command cannot be carried out as given; the message is written for the host. */
export class CommandError extends Error {}

export interface Command {
  /** What follows the command's name. */
  usage?: string;
  help: string;
  /** Gives the lines to print. */
  run: (host: HostData, words: string[]) => Promise<string[]>;
}

const SETTINGS = ['VERSION_MIN', 'VERSION_LATEST', ...Object.values(REMOTE_CONFIG)];

/** As supporters know them: a die for every hundred. */
const TIERS: Record<string, number> = { D2: 200, D4: 400, D8: 800, D12: 1200, D20: 2000, D100: 10_000 };

const findUser = async ({ cloud, accounts }: HostData, who = '') => {
  if (!who) throw new CommandError('Name a user by e-mail address, user name or id.');
  const uid =
    accounts.get(who)?.uid ?? accounts.byEmail(who.toLowerCase())?.uid ?? (await findUserId(cloud, who));
  if (!uid) throw new CommandError(`Nobody has the e-mail address, user name or id "${who}".`);
  if (!(await getUser(cloud, uid))) throw new CommandError(`"${who}" has not finished the sign-up yet.`);
  return uid;
};

const readSwitch = (word = 'on') => {
  if (word !== 'on' && word !== 'off') throw new CommandError(`Say "on" or "off", not "${word}".`);
  return word === 'on';
};

const listAccounts: Command['run'] = async ({ cloud, accounts }) => {
  const rows = await Promise.all(
    accounts.list().map(async ({ uid, email, phoneNumber, emailVerified, createdAt }) => {
      const [user, own] = await Promise.all([getUser(cloud, uid), getPrivateUser(cloud, uid)]);
      const marks = [
        !emailVerified && 'not verified',
        user?.protected?.banned && 'banned',
        user?.protected?.warrior && 'supporter',
        own?.protected?.translator && 'translator',
      ];
      const since = new Date(createdAt).toISOString().slice(0, 10);
      return [
        since,
        email ?? phoneNumber ?? uid,
        own?.usernameDisplay ?? '-',
        marks.filter(Boolean).join(', '),
      ];
    }),
  );
  return rows.length
    ? alignColumns([['since', 'account', 'user name', ''], ...rows])
    : ['There are no accounts yet.'];
};

export const alignColumns = (rows: string[][]) => {
  const widths = rows[0]?.map((_, i) => Math.max(...rows.map(row => row[i]?.length ?? 0))) ?? [];
  return rows.map(row =>
    row
      .map((cell, i) => cell.padEnd(widths[i] ?? 0))
      .join('  ')
      .trimEnd(),
  );
};

const changeSettings: Command['run'] = async ({ settings }, [name, value]) => {
  if (name !== undefined) {
    if (!SETTINGS.includes(name))
      throw new CommandError(`There is no setting ${name}. Known are ${SETTINGS.join(', ')}.`);
    settings.setRemoteValue(name, value);
  }
  const values = settings.remoteValues();
  return alignColumns(SETTINGS.map(known => [known, values[known] ?? '-']));
};

export const COMMANDS: Record<string, Command> = {
  accounts: { help: 'lists all accounts', run: listAccounts },
  settings: {
    usage: '[NAME [value]]',
    help: 'sets a value of the remote configuration, or without a value forgets it; then lists all',
    run: changeSettings,
  },
  supporter: {
    usage: `user ${Object.keys(TIERS).join('|')}|off`,
    help: 'marks a user as supporter',
    run: async (host, [who, word = 'D2']) => {
      const tier = TIERS[word.toUpperCase()];
      if (!tier && word !== 'off') throw new CommandError(`There is no tier "${word}".`);
      await setSupporter(host.cloud, await findUser(host, who), tier);
      return [tier ? `${who} is a supporter now.` : `${who} is no supporter any more.`];
    },
  },
  translator: {
    usage: 'user [on|off]',
    help: 'marks a user as translator',
    run: async (host, [who, word]) => {
      const isOn = readSwitch(word);
      await setTranslator(host.cloud, await findUser(host, who), isOn);
      return [isOn ? `${who} is a translator now.` : `${who} is no translator any more.`];
    },
  },
  translation: {
    usage: 'language name folder',
    help: 'offers translators the texts of a folder that is built as src/i18n/en',
    run: async ({ cloud }, [languageId = '', name = '', folder = '']) => {
      if (!/^[\w-]{2,20}$/.test(languageId) || !name)
        throw new CommandError('Name the language by its id and its name, such as: de Deutsch texts/de');
      const progress = await offerTranslation(cloud, { languageId, name, folder });
      if (progress === undefined) throw new CommandError(`There are no texts in "${folder}".`);
      return [`Translators can try ${name} now; ${progress}% of its texts are there.`];
    },
  },
  ban: {
    usage: 'user',
    help: 'closes the app to a user, who is signed out at once',
    run: async (host, [who]) => {
      await setBanned(host.cloud, await findUser(host, who), true);
      return [`${who} is banned.`];
    },
  },
  unban: {
    usage: 'user',
    help: 'lets a banned user in again',
    run: async (host, [who]) => {
      await setBanned(host.cloud, await findUser(host, who), false);
      return [`${who} is no longer banned.`];
    },
  },
};
