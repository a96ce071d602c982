import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'esbuild';
import { buildWorkers } from '../../scripts/workers';

/** A page that has the local store, or another part of the app, and nothing else, with the choices of the web build. */
export const buildStorePage = async (folder: string, entryPoint = 'e2e/localStore/page.ts') => {
  mkdirSync(folder, { recursive: true });
  writeFileSync(
    join(folder, 'index.html'),
    '<!doctype html><title>Store</title><script type="module" src="/page.js"></script>',
  );
  await buildWorkers(folder);
  await build({
    entryPoints: [entryPoint],
    outfile: join(folder, 'page.js'),
    bundle: true,
    format: 'esm',
    target: 'es2022',
    logLevel: 'error',
    resolveExtensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
    mainFields: ['module', 'main'],
    loader: { '.js': 'jsx' },
    external: ['@sentry/react-native'], // loaded only where it is configured
    alias: { 'react-native': 'react-native-web', vitest: './e2e/localStore/vitest.ts' },
    define: { __DEV__: 'false', global: 'globalThis', 'process.env': '{}', 'process.env.EXPO_OS': '"web"' },
  });
};
