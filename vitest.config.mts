import { defineConfig } from 'vitest/config';
import { base, inline } from './test/vitest.base.mts';

export default defineConfig({
  ...base,
  test: {
    // Threads crash now and then under the database's native code.
    pool: 'forks',
    experimental: { fsModuleCache: true },
    // Files share their modules: fast, but what a test changes in one it must put back.
    isolate: false,
    // Only for a test that hangs: no test may fail because the machine is busy.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
    server: { deps: { inline } },
    projects: [
      {
        extends: true,
        test: {
          name: 'logic',
          environment: 'node',
          include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'scripts/**/*.test.ts'],
          setupFiles: ['test/setup.node.ts'],
        },
      },
      {
        // The operations again, on what a real project gives them.
        extends: true,
        test: {
          name: 'project',
          environment: 'node',
          include: ['server/operations/**/*.test.ts'],
          // It holds both already.
          exclude: ['server/operations/cloud.test.ts'],
          setupFiles: ['test/setup.node.ts'],
          env: { TEST_CLOUD: 'project' },
        },
      },
      {
        extends: true,
        test: {
          name: 'ui',
          environment: 'jsdom',
          include: ['src/**/*.test.tsx'],
          setupFiles: ['test/setup.ts'],
        },
      },
    ],
  },
});
