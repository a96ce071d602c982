import { parseArgs } from 'node:util';
import { CHECKS, PHONE_CHECKS, type Result } from './checks';
import { findChromium } from './machine.mjs';

// `npm test` runs every check, `npm test journeys types` those with one of the words in their name,
// `npm test -- --phones` the bundles for phones too.

const { values, positionals: words } = parseArgs({
  args: process.argv.slice(3),
  options: { phones: { type: 'boolean' } },
  allowPositionals: true,
});
const isWanted = (name: string) => words.length === 0 || words.some(word => name.includes(word));

const total = { passed: 0, failed: 0 };

const run = async (name: string, check: () => Promise<Result>) => {
  const start = performance.now();
  const { passed, failed, output } = await check();
  total.passed += passed;
  total.failed += failed;
  if (failed > 0) console.log(`\n${output.trim()}\n`);
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  const counts = passed + failed > 1 ? `${passed} passed${failed > 0 ? `, ${failed} failed` : ''}` : '';
  console.log(`${failed > 0 ? '✗' : '✓'} ${name.padEnd(24)} ${seconds.padStart(6)} s   ${counts}`);
};

const groups = (values.phones ? [...CHECKS, PHONE_CHECKS] : CHECKS).map(group =>
  Object.entries(group).filter(([name]) => isWanted(name)),
);

/** Asked before all else: installing a browser takes longer than a journey waits, and nobody should hear last that it lacks. */
const findObstacle = () => {
  try {
    process.env.CHROMIUM = findChromium();
    return undefined;
  } catch (error) {
    const obstacle = error instanceof Error ? error.message : String(error);
    console.log(`${obstacle}\n`);
    return obstacle;
  }
};
const output = groups.flat().some(([name]) => name === 'journeys') ? findObstacle() : undefined;

for (const group of groups) {
  await Promise.all(
    group.map(([name, check]) =>
      run(name, output && name === 'journeys' ? async () => ({ passed: 0, failed: 1, output }) : check),
    ),
  );
}

console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed > 0 || total.passed === 0 ? 1 : 0;
