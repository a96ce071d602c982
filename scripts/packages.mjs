import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { ensureCompiler, findNodeHeaders } from './machine.mjs';

const STAMP = 'node_modules/.installed';

/** Changes with the lock file and with the kind of Node that the database was compiled for. */
const getState = () =>
  createHash('sha256')
    .update(readFileSync('package-lock.json'))
    .update([process.platform, process.arch, process.versions.modules].join())
    .digest('hex');

const npm = (args, output = 'inherit') => {
  const [command, ...first] = process.env.npm_execpath
    ? [process.execPath, process.env.npm_execpath]
    : [process.platform === 'win32' ? 'npm.cmd' : 'npm'];
  const headers = findNodeHeaders();
  const env = { ...process.env, ...(headers && { npm_config_nodedir: headers }) };
  const result = spawnSync(command, [...first, ...args], {
    env,
    stdio: ['ignore', output, output],
    encoding: 'utf8',
  });
  return { isDone: result.status === 0, text: `${result.stdout ?? ''}${result.stderr ?? ''}` };
};

const openDatabase = () =>
  spawnSync(process.execPath, ['-e', "new (require('better-sqlite3'))(':memory:')"]).status === 0;

/** Of all packages only the database needs its install script: it fetches a ready binary, or compiles one. */
const buildDatabase = () => {
  if (openDatabase()) return;
  console.log('Building the database (up to two minutes) …');
  const build = () => npm(['rebuild', 'better-sqlite3', '--foreground-scripts'], 'pipe');
  if (build().isDone && openDatabase()) return;
  ensureCompiler();
  const { text } = build();
  if (!openDatabase())
    throw new Error(`${text}\nThe database (better-sqlite3) could not be built; its log stands above.`);
};

export const installPackages = () => {
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === getState()) return;
  console.log('Installing packages …');
  // A fresh folder is filled exactly; a filled one only gets what changed, and the lock file stays as it is.
  const how = existsSync('node_modules') ? ['install', '--no-save'] : ['ci'];
  const { isDone } = npm([...how, '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error']);
  if (!isDone) throw new Error('The packages could not be installed; the reason stands above.');
  buildDatabase();
  writeFileSync(STAMP, getState());
};
