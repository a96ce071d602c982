import { spawnSync } from 'node:child_process';
import { OVER_BAR } from '../bench/harness';
import { listFiles } from './files';

// `npm run bench` runs all of them, `npm run bench dice` those with "dice" in their name; each in a process of its own.

/** A bench that hangs must not hold up the others. */
const LONGEST = 10 * 60_000;

const words = process.argv.slice(3);
const files = listFiles('bench').filter(
  file => file.endsWith('.bench.ts') && (words.length === 0 || words.some(word => file.includes(word))),
);

let over = 0;
let failed = 0;
for (const file of files) {
  console.log(`\n${file}`);
  const { status } = spawnSync(process.execPath, ['scripts/run.mjs', file], {
    stdio: 'inherit',
    timeout: LONGEST,
  });
  if (status === OVER_BAR) over += 1;
  else if (status !== 0) failed += 1;
}

console.log(`\n${files.length} files: ${over} with results over their bar (marked !), ${failed} failed`);
process.exitCode = failed > 0 || files.length === 0 ? 1 : 0;
