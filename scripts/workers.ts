import { copyFileSync, mkdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { type BuildOptions, build, context, type Plugin } from 'esbuild';
import { listFiles } from './files';

/** The page loads its workers from here: `src/data/local/wasm.worker.ts` becomes `/db/wasm.worker.mjs`. */
const WORKER_PATH = 'db';
const SQLITE = 'node_modules/@sqlite.org/sqlite-wasm/dist/sqlite3.wasm';

/** Each part of the database's code adds itself to a list, and the others do without it. */
const PART = /^(\t+)sqlite3ApiBootstrap\.initializers\.push\(.*?^\1\}\);\n/gms;

/** For other ways to keep files, for tables made of JavaScript, and for the library's own worker. */
const UNUSED = [
  'disable?.vfs?.kvvfs',
  'disable?.vfs?.opfs && ',
  'disable?.vfs?.opfs) ',
  'disable?.vfs?.["opfs-wl"]',
  'sqlite3.vtab = ',
  'sqlite3.initWorker1API = ',
];

/** A fifth of the database's code, which every first visit waits for. */
const withoutUnusedParts: Plugin = {
  name: 'without unused parts',
  setup: ({ onLoad }) =>
    onLoad({ filter: /sqlite3-bundler-friendly/ }, ({ path }) => {
      const found = new Set<string>();
      const contents = readFileSync(path, 'utf8').replace(PART, part => {
        const mark = UNUSED.find(text => part.includes(text));
        if (mark) found.add(mark);
        return mark ? '' : part;
      });
      const missing = UNUSED.filter(mark => !found.has(mark));
      if (missing.length)
        throw new Error(`The database has changed, and its code lacks ${missing.join(', ')}`);
      return { contents };
    }),
};

const getOptions = (folder: string): BuildOptions => ({
  entryPoints: listFiles('src')
    .filter(file => file.endsWith('.worker.ts'))
    .map(file => ({ in: file, out: basename(file, '.ts') })),
  outdir: join(folder, WORKER_PATH),
  outExtension: { '.js': '.mjs' },
  bundle: true,
  resolveExtensions: ['.web.ts', '.ts', '.mjs', '.js'],
  minify: true,
  format: 'esm',
  target: 'es2022',
  plugins: [withoutUnusedParts],
  logLevel: 'error',
});

const copySqlite = (folder: string) => {
  mkdirSync(join(folder, WORKER_PATH), { recursive: true });
  copyFileSync(SQLITE, join(folder, WORKER_PATH, basename(SQLITE)));
};

// Metro can't bundle the database's worker, so workers are built beside the page.
export const buildWorkers = async (folder: string) => {
  copySqlite(folder);
  await build(getOptions(folder));
};

export const watchWorkers = async (folder: string) => {
  copySqlite(folder);
  const watcher = await context(getOptions(folder));
  await watcher.watch();
  return watcher;
};
