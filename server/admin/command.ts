import { findUserId } from '../operations/account/usernames';
import { getUser } from '../operations/users';
import type { Host } from './host';

/** The command cannot be carried out as given; the message is written for the host. */
export class CommandError extends Error {}

export interface Command {
  /** What follows the command's name. */
  usage?: string;
  help: string;
  /** Gives the lines to print. `yes`: the host has read what it will do. */
  run: (host: Host, words: string[], yes: boolean) => Promise<string[]>;
}

/** The id of a user who has finished the sign-up. */
export const findUser = async ({ cloud, accounts }: Host, who = '') => {
  if (!who) throw new CommandError('Name a user by e-mail address, user name or id.');
  const uid = (await accounts.find(who))?.uid ?? (await findUserId(cloud, who));
  if (!uid) throw new CommandError(`Nobody has the e-mail address, user name or id "${who}".`);
  if (!(await getUser(cloud, uid))) throw new CommandError(`"${who}" has not finished the sign-up yet.`);
  return uid;
};

/** As the host reads who it is. */
export const describeUser = async ({ cloud }: Host, uid: string) =>
  `${(await getUser(cloud, uid))?.name ?? '???'} (${uid})`;

export const alignColumns = (rows: string[][]) => {
  const widths = rows[0]?.map((_, i) => Math.max(...rows.map(row => row[i]?.length ?? 0))) ?? [];
  return rows.map(row =>
    row
      .map((cell, i) => cell.padEnd(widths[i] ?? 0))
      .join('  ')
      .trimEnd(),
  );
};
