/*
 * Builds the table from a command's name to its help, its usage and the function that runs it. A
 * run function gets the host and the words after the name, and resolves to the lines to print.
 * Input that makes no sense is thrown as a CommandError before anything is written. The moderation
 * commands are spread in last, so one of them would replace an entry of the same name that stands
 * here.
 */
import { SETTINGS, VERSIONS } from '../operations/account/readSettings';
import { skipNumbers } from '../operations/messages/numbering';
import { setSupporter, setTranslator } from '../operations/standing';
import { getPrivateUser, getUser } from '../operations/users';
import { alignColumns, type Command, CommandError, findUser } from './command';
import { MODERATION_COMMANDS } from './moderation';
import { translation } from './translation';

/** As supporters know them: a die for every hundred. */
const TIERS: Record<string, number> = { D2: 200, D4: 400, D8: 800, D12: 1200, D20: 2000, D100: 10_000 };

/**
 * A missing word counts as "on", so "translator anna" grants the mark. The comparison is exact:
 * "Off" is refused rather than taken for either.
 */
const readSwitch = (word = 'on') => {
  if (word !== 'on' && word !== 'off') throw new CommandError(`Say "on" or "off", not "${word}".`);
  return word === 'on';
};

const listAccounts: Command['run'] = async ({ cloud, accounts }) => {
  const rows = await Promise.all(
    (await accounts.list()).map(async ({ uid, email, phoneNumber, emailVerified, createdAt }) => {
      const [user, own] = await Promise.all([getUser(cloud, uid), getPrivateUser(cloud, uid)]);
      // Marks that do not apply leave false or undefined here, and the filter below drops them
      // before they are joined.
      const marks = [
        !emailVerified && 'not verified',
        user?.protected?.banned && 'banned',
        user?.protected?.warrior && 'supporter',
        own?.protected?.translator && 'translator',
      ];
      // The day is counted in UTC, not in the host's time zone: the first ten characters of
      // 2024-05-03T23:30:00.000Z give 2024-05-03.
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

/**
 * No words only list, a name alone passes undefined on to set, which forgets the value, and a name
 * with a value stores it. The list is read after the write, so it shows the result.
 */
const changeSettings: Command['run'] = async ({ settings }, [name, value]) => {
  if (name !== undefined) {
    if (!SETTINGS.includes(name))
      throw new CommandError(`There is no setting ${name}. Known are ${SETTINGS.join(', ')}.`);
    // The app takes any other text for a version that it has not reached, and closes itself to everybody.
    if (value && VERSIONS.includes(name) && !/^\d+(\.\d+){0,3}$/.test(value))
      throw new CommandError(`${name} must be a version, such as 1.2.0.`);
    await settings.set(name, value);
  }
  const values = await settings.values();
  return alignColumns(SETTINGS.map(known => [known, values[known] ?? '-']));
};

export const COMMANDS: Record<string, Command> = {
  accounts: { help: 'lists all accounts', run: listAccounts },
  settings: {
    usage: '[NAME [value]]',
    help: 'sets a value of the remote configuration, or without a value forgets it; then lists all',
    run: changeSettings,
  },
  restored: {
    help: 'numbers new messages behind those that devices hold; once, after an older backup was put back',
    run: async ({ cloud }) => {
      const chats = await skipNumbers(cloud);
      return [`New messages come after those that devices hold, in all chats (${chats}).`];
    },
  },
  supporter: {
    usage: `user ${Object.keys(TIERS).join('|')}|off`,
    help: 'marks a user as supporter',
    run: async (host, [who, word = 'D2']) => {
      // Upper case lets "d20" find D20 and its 2000. The word "off" becomes OFF, which is no tier,
      // so the undefined that goes to setSupporter is what takes the mark away.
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
  translation,
  ...MODERATION_COMMANDS,
};
