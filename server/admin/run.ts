/*
 * Reads the arguments of the admin tool, picks the command and runs it on a data folder or on a
 * Firebase project. Both ways open their host, run the command and close the host again, even when
 * the command fails. Two words are not in COMMANDS and arrive as a missing run function: "reset"
 * for a folder and "setup" for a project. The resulting lines are stripped of control characters
 * before they are returned.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { openHostData } from '../hostData';
import { DATA_FILE } from '../store/database';
import { alignColumns, type Command, CommandError } from './command';
import { COMMANDS } from './commands';
import { hostOfFolder } from './host';
import { describeReset, resetData } from './reset';

const DEFAULT_FOLDER = '.data/play';

/**
 * Put together from COMMANDS when the module loads, so a new entry there shows up here by itself.
 */
const HELP = [
  'Usage: npm run admin -- command [--data folder | --project ID]',
  '',
  ...alignColumns([
    ...Object.entries(COMMANDS).map(([name, { usage = '', help }]) => [`  ${name} ${usage}`, help]),
    ['  reset --yes', 'removes everything in the data folder; the server must be stopped'],
    [
      '  setup --project ID',
      'gives a new Firebase project what its functions need; once, after they are deployed',
    ],
  ]),
  '',
  'WHO is a user, a campaign\'s id, or a report as "reports" lists it. These commands say first what they will do.',
  `A user is named by e-mail address, user name or id. The data folder is ${DEFAULT_FOLDER} unless you name another.`,
  'All but "reset" work while the server runs, and the app shows the change within a second or two.',
  'For a Firebase project, sign in first: gcloud auth application-default login',
];

const runInFolder = async (
  dataFolder: string,
  run: Command['run'] | undefined,
  words: string[],
  yes: boolean,
) => {
  // Checked before anything is opened, so a mistyped folder ends with this message.
  if (!existsSync(join(dataFolder, DATA_FILE))) {
    throw new CommandError(
      `${dataFolder} holds no data yet. Start Zund once, or name another folder with --data.`,
    );
  }
  // The reset must come before openHostData: resetData needs the database file to itself, and a
  // connection opened here would stand in its way. Without the flag the host is opened just to
  // count the accounts.
  if (!run && yes) {
    resetData(dataFolder);
    return [`${dataFolder} is empty now.`];
  }
  const host = openHostData(dataFolder);
  try {
    // The await matters: a bare return of the promise would let the finally block close the
    // database while the command still works on it.
    return run ? await run(hostOfFolder(host), words, yes) : [describeReset(host, dataFolder)];
  } finally {
    host.close();
  }
};

const runInProject = async (
  projectId: string,
  run: Command['run'] | undefined,
  words: string[],
  yes: boolean,
) => {
  // Loaded on demand, so work on a folder does not need the modules for the cloud.
  const { connectProject, hostOfProject, setUpProject } = await import('../production/cloud/tool');
  const project = connectProject(projectId, process.env, 'admin');
  try {
    // The flag is not handed to setUpProject, so setup starts without asking for it.
    return run ? await run(hostOfProject(project), words, yes) : await setUpProject(project);
  } finally {
    await project.close();
  }
};

/** Anybody can write to the host, and a terminal obeys the control characters in what it shows. */
const toPlainText = (line: string) => line.replaceAll(/[^\P{Cc}\n\t]/gu, '');

/** Carries out one command of the host and gives the lines to print. */
export const runAdmin = async (args: string[]): Promise<string[]> => {
  // Options that are not listed here make parseArgs throw.
  const { values, positionals } = parseArgs({
    args,
    allowPositionals: true,
    options: {
      data: { type: 'string' },
      project: { type: 'string' },
      yes: { type: 'boolean' },
      help: { type: 'boolean', short: 'h' },
    },
  });
  const [name, ...words] = positionals;
  if (values.help || !name || name === 'help') return HELP;
  const { data: dataFolder = DEFAULT_FOLDER, project, yes = false } = values;
  // A plain lookup would also find inherited names such as "constructor"; hasOwn admits only real
  // commands.
  const command = Object.hasOwn(COMMANDS, name) ? COMMANDS[name] : undefined;
  // "setup" passes only with a project and "reset" only without one, so "reset --project x" is
  // refused.
  if (!command && name !== (project ? 'setup' : 'reset'))
    throw new CommandError(
      `There is no command "${name}"${project ? ' for a project' : ''}.\n\n${HELP.join('\n')}`,
    );
  const lines = project
    ? await runInProject(project, command?.run, words, yes)
    : await runInFolder(dataFolder, command?.run, words, yes);
  // Who plays in another folder, or hosts several, sees at once when this is not the one that was meant.
  return [...(command ? [`In ${project ?? dataFolder}:`] : []), ...lines].map(toPlainText);
};
