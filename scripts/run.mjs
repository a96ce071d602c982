import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { basename, dirname, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { NODE_BUNDLE } from './bundling.mjs';
import { installPackages } from './packages.mjs';

// `node scripts/run.mjs scripts/start.ts [options]` runs a TypeScript file on a machine that has only Node:
// it installs the packages when the lock file changed and bundles the file for Node.

const OUTPUT = 'node_modules/.cache/run';

/** What Node must load itself: native code, and tools that look for files beside their own. */
const EXTERNAL = [
  'better-sqlite3',
  'esbuild',
  'playwright-core',
  'vite',
  'vitest',
  'firebase-admin',
  'firebase-functions',
  '@sentry/react-native',
];

const bundle = async entry => {
  const { build } = await import('esbuild');
  const { outputFiles } = await build({
    ...NODE_BUNDLE,
    entryPoints: [entry],
    target: 'node20',
    sourcemap: 'inline',
    external: EXTERNAL.flatMap(name => [name, `${name}/*`]),
  });
  mkdirSync(OUTPUT, { recursive: true });
  // Renamed into place, so that a second command that starts now never reads half a file.
  const file = resolve(OUTPUT, `${basename(dirname(entry))}-${basename(entry, '.ts')}.mjs`);
  writeFileSync(`${file}.${process.pid}`, outputFiles[0].contents);
  renameSync(`${file}.${process.pid}`, file);
  return file;
};

try {
  process.chdir(resolve(dirname(fileURLToPath(import.meta.url)), '..'));
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    throw new Error(`Zund needs Node 20.19 or newer; this is ${process.versions.node}.`);
  }
  installPackages();
  process.setSourceMapsEnabled(true);
  await import(pathToFileURL(await bundle(process.argv[2])).href);
} catch (error) {
  console.error(error instanceof Error && !process.env.DEBUG ? error.message : error);
  process.exitCode = 1;
}
