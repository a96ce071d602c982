import { readdirSync, readFileSync } from 'node:fs';
import { defineConfig } from 'vitest/config';
import { base, inline } from './test/vitest.base.mts';

const FOLDERS = ['src', 'server', 'scripts'];
const files = FOLDERS.flatMap(folder =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(file => `${folder}/${file}`),
);

/** `openWorld` loads the app anew for each player. */
const OWN_MODULES = /vi\.(mock|resetModules)\(|openWorld\(/;

/**
 * The test files with an ending, as two projects. Who mocks modules can't share them: what an earlier file loaded would go
 * on without the mock, and what this one loads would keep it. Nor can who loads them a second time: both would listen to
 * the same page.
 */
const createProjects = (name: string, environment: string, setupFile: string, ending: string) => {
  const alone = files.filter(file => file.endsWith(ending) && OWN_MODULES.test(readFileSync(file, 'utf8')));
  const include = FOLDERS.map(folder => `${folder}/**/*${ending}`);
  const common = { environment, setupFiles: [setupFile] };
  return [
    { extends: true as const, test: { ...common, name, include, exclude: alone } },
    { extends: true as const, test: { ...common, name: `${name} alone`, include: alone, isolate: true } },
  ];
};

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
      ...createProjects('logic', 'node', 'test/setup.node.ts', '.test.ts'),
      ...createProjects('ui', 'jsdom', 'test/setup.ts', '.test.tsx'),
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
    ],
  },
});
