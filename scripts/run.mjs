import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { basename, dirname, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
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
    entryPoints: [entry],
    bundle: true,
    write: false,
    platform: 'node',
    format: 'esm',
    target: 'node20',
    sourcemap: 'inline',
    logLevel: 'silent',
    external: EXTERNAL.flatMap(name => [name, `${name}/*`]),
    // The same choices as in vitest.config.mts: what runs here is what the tests saw.
    resolveExtensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
    mainFields: ['module', 'main'],
    alias: {
      'react-native': 'react-native-web',
      '@firebase/firestore': './node_modules/@firebase/firestore/dist/index.esm.js',
      // The name above would swallow it.
      '@firebase/firestore/lite': './node_modules/@firebase/firestore/dist/lite/index.browser.esm.js',
    },
    define: { __DEV__: 'false', 'process.env.EXPO_OS': '"web"' },
    banner: {
      js: "import { createRequire as requireFrom } from 'node:module'; const require = requireFrom(import.meta.url);",
    },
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
