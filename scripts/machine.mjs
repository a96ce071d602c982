import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';

// What a machine must have beside Node. A setting wins over PATH; what is missing comes from the package manager.

const onPath = name =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, name))
    .find(file => {
      try {
        accessSync(file, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });

const findFirst = names => names.map(onPath).find(Boolean);

/** Root may install; anybody else says so with ZUND_INSTALL=yes (through sudo), and ZUND_INSTALL=no forbids it. */
const installPackages = packages => {
  const isRoot = process.getuid?.() === 0;
  const isAllowed = process.env.ZUND_INSTALL === 'yes' || (isRoot && process.env.ZUND_INSTALL !== 'no');
  if (!isAllowed || !onPath('apt-get')) return false;
  console.log(`Installing ${packages.join(', ')} with apt-get …`);
  const aptGet = args => {
    const command = [...(isRoot ? [] : ['sudo', '-n']), 'apt-get', ...args];
    const environment = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    return spawnSync(command[0], command.slice(1), {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: environment,
    });
  };
  aptGet(['update', '-qq']);
  return aptGet(['install', '-y', '-qq', '--no-install-recommends', ...packages]).status === 0;
};

const CHROMIUM_NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];
const MAC_CHROMES = ['Google Chrome', 'Chromium'].map(
  name => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

/** The browser that journeys run in: the setting CHROMIUM, one on PATH, or a new one from the package manager. */
export const findChromium = () => {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const find = () => findFirst(CHROMIUM_NAMES) ?? MAC_CHROMES.find(existsSync);
  const found = find() ?? (installPackages(['chromium']) ? find() : undefined);
  if (!found)
    throw new Error('Browser journeys need Chromium: install it, or set CHROMIUM to the path of one.');
  return found;
};

/** Only for a machine that gets no ready binary of the database: then it is compiled here. */
export const ensureCompiler = () => {
  const needs = {
    'g++': process.env.CXX ?? findFirst(['g++', 'clang++', 'c++']),
    make: process.env.MAKE ?? findFirst(['make', 'gmake']),
    python3: process.env.npm_config_python ?? process.env.PYTHON ?? findFirst(['python3', 'python']),
  };
  const missing = Object.keys(needs).filter(name => !needs[name]);
  if (missing.length > 0 && !installPackages(missing)) {
    throw new Error(
      `The database must be compiled on this machine: install ${missing.join(', ')} and try again.`,
    );
  }
};

/** Where this Node's own headers lie, so that compiling needs no download of them. */
export const findNodeHeaders = () => {
  const prefix = dirname(dirname(process.execPath));
  return existsSync(join(prefix, 'include/node/node.h')) ? prefix : undefined;
};
