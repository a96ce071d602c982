import { copyFileSync, mkdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { type BuildOptions, build, context } from 'esbuild';
import { listFiles } from './files';

/** The page loads its workers from here: `src/data/local/wasm.worker.ts` becomes `/db/wasm.worker.mjs`. */
const WORKER_PATH = 'db';
const SQLITE = 'node_modules/@sqlite.org/sqlite-wasm/dist/sqlite3.wasm';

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
