/*
 * Starts the Firestore emulator as a Java process for a test and gives back its port, its output
 * and a way to stop it. The jar is looked for once, when the module loads. `startEmulator` writes
 * the rules into a fresh folder, picks a port and polls the collected output until the server says
 * that it runs.
 */
import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { existsSync, realpathSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { delimiter, dirname, join } from 'node:path';
import { wait } from '../../../src/core/wait';
import { makeFolder } from '../../testParts';

/** It comes with the cloud's own command line tools, as the component "cloud-firestore-emulator", and needs Java. */
const findEmulator = () => {
  const tool = (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, 'gcloud'))
    .find(existsSync);
  if (!tool || spawnSync('java', ['-version']).status !== 0) return undefined;
  // The tool on the search path may be a link, so its real place counts: `/opt/sdk/bin/gcloud`
  // leads to `/opt/sdk`.
  const root = dirname(dirname(realpathSync(tool)));
  const file = join(root, 'platform/cloud-firestore-emulator/cloud-firestore-emulator.jar');
  return existsSync(file) ? file : undefined;
};

export const emulatorFile = findEmulator();

interface Emulator {
  port: number;
  said: () => string;
  stop: () => Promise<void>;
}

const findPort = () =>
  new Promise<number>((resolve, reject) => {
    const server = createServer();
    server.once('error', reject);
    // Port 0 lets the system choose. The address has to be read before closing, and from then on
    // the port is free for anybody.
    server.listen(0, '127.0.0.1', () => {
      const address = server.address();
      server.close(() => resolve(typeof address === 'object' && address ? address.port : 0));
    });
  });

const RUNS = 'Dev App Server is now running';
const TAKEN = 'java.net.BindException: Address already in use';

/** The cloud's own documents service with these rules, for a test. */
export const startEmulator = async (rules: string): Promise<Emulator> => {
  const folder = makeFolder();
  const port = await findPort();
  const file = join(folder.path, 'firestore.rules');
  writeFileSync(file, rules);
  const main = 'com.google.cloud.datastore.emulator.firestore.CloudFirestore';
  const options = ['--host', '127.0.0.1', '--port', String(port), '--rules', file];
  const child: ChildProcess = spawn('java', ['-Xmx256m', '-cp', emulatorFile ?? '', main, ...options]);
  const kill = () => child.kill();
  // Without this the Java process could outlive a test run that ends before `stop`.
  process.once('exit', kill);
  let said = '';
  const listen = (chunk: Buffer) => {
    said += chunk.toString();
  };
  child.stdout?.on('data', listen);
  child.stderr?.on('data', listen);
  // On a port that was taken meanwhile somebody else's would answer.
  while (!said.includes(RUNS)) {
    if (child.exitCode !== null) {
      process.off('exit', kill);
      folder.remove();
      // Somebody else took the port between its search and now.
      if (said.includes(TAKEN)) return startEmulator(rules);
      throw new Error(`The emulator ended:\n${said}`);
    }
    await wait(100);
  }
  return {
    port,
    said: () => said,
    stop: async () => {
      // Waiting for the exit keeps the folder in place until Java has let go of it.
      const ended = new Promise(resolve => child.once('exit', resolve));
      kill();
      await ended;
      process.off('exit', kill);
      folder.remove();
    },
  };
};
