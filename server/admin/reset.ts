import { rmSync } from 'node:fs';
import { join } from 'node:path';
import type { HostData } from '../hostData';
import { CLAIM_FILE, DATA_FILE, openDatabase } from '../store/database';
import { CommandError } from './command';

/** All that the server makes in its folder. Whatever else lies there is left alone. */
const CONTENTS = [DATA_FILE, `${DATA_FILE}-wal`, `${DATA_FILE}-shm`, 'files', 'token.secret', CLAIM_FILE];

export const describeReset = ({ accounts }: HostData, dataFolder: string) => {
  const count = accounts.list().length;
  return `This removes ${count === 1 ? 'the account' : `all ${count} accounts`} in ${dataFolder} for good, with every campaign, message and picture. Add --yes to do it.`;
};

export const resetData = (dataFolder: string) => {
  const database = openDatabase(dataFolder);
  try {
    // The log can be given up only while nobody else has the file open.
    database.pragma('busy_timeout = 200');
    database.pragma('journal_mode = delete');
  } catch {
    throw new CommandError(`A server is running on ${dataFolder}. Stop it first.`);
  } finally {
    database.close();
  }
  for (const name of CONTENTS) rmSync(join(dataFolder, name), { recursive: true, force: true });
};
