import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { openHostData } from '../hostData';
import { DATA_FILE } from '../store/database';
import { alignColumns, CommandError } from './command';
import { COMMANDS } from './commands';
import { describeReset, resetData } from './reset';

const DEFAULT_FOLDER = '.data/play';

const HELP = [
  'Usage: npm run admin -- command [--data folder]',
  '',
  ...alignColumns([
    ...Object.entries(COMMANDS).map(([name, { usage = '', help }]) => [`  ${name} ${usage}`, help]),
    ['  reset --yes', 'removes everything in the data folder; the server must be stopped'],
  ]),
  '',
  'WHO is a user, a campaign\'s id, or a report as "reports" lists it. These commands say first what they will do.',
  `A user is named by e-mail address, user name or id. The data folder is ${DEFAULT_FOLDER} unless you name another.`,
  'All but "reset" work while the server runs, and the app shows the change within a second or two.',
];

/** Carries out one command of the host and gives the lines to print. */
export const runAdmin = async (args: string[]): Promise<string[]> => {
  const { values, positionals } = parseArgs({
    args,
    allowPositionals: true,
    options: { data: { type: 'string' }, yes: { type: 'boolean' }, help: { type: 'boolean', short: 'h' } },
  });
  const [name, ...words] = positionals;
  if (values.help || !name || name === 'help') return HELP;
  const command = Object.hasOwn(COMMANDS, name) ? COMMANDS[name] : undefined;
  if (!command && name !== 'reset')
    throw new CommandError(`There is no command "${name}".\n\n${HELP.join('\n')}`);

  const { data: dataFolder = DEFAULT_FOLDER } = values;
  if (!existsSync(join(dataFolder, DATA_FILE))) {
    throw new CommandError(
      `${dataFolder} holds no data yet. Start Zund once, or name another folder with --data.`,
    );
  }
  if (name === 'reset' && values.yes) {
    resetData(dataFolder);
    return [`${dataFolder} is empty now.`];
  }
  const host = openHostData(dataFolder);
  try {
    return command ? await command.run(host, words, !!values.yes) : [describeReset(host, dataFolder)];
  } finally {
    host.close();
  }
};
