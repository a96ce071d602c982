import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { base, inline } from '../test/vitest.base.mts';

export default defineConfig({
  ...base,
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    include: [process.env.README ? 'e2e/readme.ts' : 'e2e/**/*.journey.ts'],
    globalSetup: ['e2e/buildPage.ts'],
    setupFiles: ['test/setup.node.ts'],
    server: { deps: { inline } },
    // A server and a browser or two for each file.
    pool: 'forks',
    maxWorkers: 3,
    // Only for what hangs: no journey may fail because the machine is busy.
    testTimeout: 480_000,
    hookTimeout: 480_000,
    expect: { poll: { timeout: 90_000 } },
  },
});
