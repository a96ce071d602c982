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

for (const group of values.phones ? [...CHECKS, PHONE_CHECKS] : CHECKS) {
  const wanted = Object.entries(group).filter(([name]) => isWanted(name));
  // Looked for here, because installing one takes longer than a journey waits.
  if (wanted.some(([name]) => name === 'journeys')) process.env.CHROMIUM = findChromium();
  await Promise.all(wanted.map(([name, check]) => run(name, check)));
}

console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed > 0 || total.passed === 0 ? 1 : 0;
