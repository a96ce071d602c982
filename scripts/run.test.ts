import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';

test('any file runs in Node, also one that reaches the cloud client', async () => {
  const run = promisify(execFile)(process.execPath, ['scripts/run.mjs', 'src/core/cloud/index.ts']);
  expect((await run).stderr).toBe('');
});
