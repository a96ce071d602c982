import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { listFiles } from './files';
import { checkRooms } from './rooms';
import { buildWeb, getExpoEnvironment, runExpo } from './web';

export interface Result {
  passed: number;
  failed: number;
  /** Shown only when something failed. */
  output: string;
}

const runTool = (file: string, args: string[]) =>
  new Promise<{ isDone: boolean; output: string }>((resolve, reject) => {
    const child = spawn(process.execPath, [join('node_modules', file), ...args], {
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    const listen = (chunk: Buffer) => {
      output += chunk.toString();
    };
    child.stdout.on('data', listen);
    child.stderr.on('data', listen);
    child.on('error', reject);
    child.on('close', code => resolve({ isDone: code === 0, output }));
  });

/** A check counts as one test. */
const check = async (work: Promise<{ isDone: boolean; output: string }>): Promise<Result> => {
  const { isDone, output } = await work;
  return { passed: isDone ? 1 : 0, failed: isDone ? 0 : 1, output };
};

const build = (work: () => Promise<unknown>) => () =>
  check(
    work().then(
      () => ({ isDone: true, output: '' }),
      (error: unknown) => ({ isDone: false, output: String(error) }),
    ),
  );

const checkTypes = (project: string) => () =>
  check(runTool('typescript/bin/tsc', ['--noEmit', '--pretty', '-p', project]));

const runTests = (config: string) => async (): Promise<Result> => {
  const folder = mkdtempSync(join(tmpdir(), 'zund-tests-'));
  const report = join(folder, 'report.json');
  const reporters = ['--reporter=dot', '--reporter=json', `--outputFile.json=${report}`];
  try {
    const { isDone, output } = await runTool('vitest/vitest.mjs', [
      'run',
      '-c',
      config,
      '--silent=passed-only',
      ...reporters,
    ]);
    const counts = readCounts(report);
    // A file that can't be loaded fails the run without a failed test.
    return { passed: counts.passed, failed: isDone ? 0 : Math.max(1, counts.failed), output };
  } finally {
    rmSync(folder, { recursive: true });
  }
};

const readCounts = (report: string) => {
  try {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8')) as Record<
      string,
      number
    >;
    return { passed: numPassedTests ?? 0, failed: numFailedTests ?? 0 };
  } catch {
    return { passed: 0, failed: 1 };
  }
};

const exportPhone = async (
  platform: string,
  options: string[] = [],
  inspect: (folder: string) => Promise<void> = async () => undefined,
) => {
  const folder = mkdtempSync(join(tmpdir(), 'zund-phone-'));
  try {
    await runExpo(['export', '-p', platform, '--output-dir', folder, ...options], getExpoEnvironment('prod'));
    await inspect(folder);
  } finally {
    rmSync(folder, { recursive: true });
  }
};

const startPhone = async (folder: string) => {
  const bundle = listFiles(folder).find(name => /static\/js\/ios\/.*\.js$/.test(name)) ?? '';
  const { isDone, output } = await runTool('../scripts/run.mjs', ['scripts/phone.ts', bundle]);
  if (!isDone) throw new Error(output);
};

export type Checks = Record<string, () => Promise<Result>>;

/** Those of one group run side by side. Tests have the machine to themselves: some wait for real time. */
export const CHECKS: Checks[] = [
  {
    format: () => check(runTool('@biomejs/biome/bin/biome', ['check'])),
    lint: () => check(runTool('oxlint/bin/oxlint', ['--type-aware'])),
    'lint of rooms': async () => {
      const faults = checkRooms();
      return { passed: faults.length ? 0 : 1, failed: faults.length, output: faults.join('\n') };
    },
    'lint of unused code': () => check(runTool('knip/bin/knip.js', [])),
    'types of the app': checkTypes('tsconfig.json'),
    'types of the server': checkTypes('server/tsconfig.json'),
    'types of the journeys': checkTypes('e2e/tsconfig.json'),
    'types of the scripts': checkTypes('scripts/tsconfig.json'),
    'web app': build(() => buildWeb('dev')),
  },
  { 'unit tests': runTests('vitest.config.mts') },
  { journeys: runTests('e2e/vitest.config.mts') },
];

/** No phone runs here, but the phones' compiler reads one bundle, and the other runs over an invented native half. */
export const PHONE_CHECKS: Checks = {
  'android bundle': build(() => exportPhone('android')),
  'ios start': build(() => exportPhone('ios', ['--no-bytecode'], startPhone)),
};
