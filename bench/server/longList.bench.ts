/*
 * Opens a list of 10,000 rows again and again in a real browser and reports the script time of
 * each opening. At the end it counts the rows that the page holds, which shows whether the list
 * draws only a part of them.
 */
import { openWorld } from '../../e2e/harness/world';
import { buildWeb } from '../../scripts/web';
import { report, reportValue } from '../harness';

/** A list of 10,000 rows in a real browser: what opening it costs, and how much of it the page then holds. */

const OPENINGS = 15;

const world = await openWorld({ journey: 'longList', pageFolder: await buildWeb('dev') });
const { page, context, open } = await world.join('anna');
await open('/gallery/longList');
const browser = await context.newCDPSession(page);
await browser.send('Performance.enable');

/**
 * A running total, given in seconds by the browser. Only the difference of two readings says what
 * a step cost.
 */
const readScriptMs = async () => {
  const { metrics } = await browser.send('Performance.getMetrics');
  return 1000 * (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN);
};
const show = async (name: string, content: string) => {
  await page.getByRole('button', { name, exact: true }).click();
  await page.getByText(content, { exact: true }).waitFor();
};

const openings: number[] = [];
for (let i = 0; i < OPENINGS; i++) {
  // Leaves the list first, so that each round opens it anew, and the reading that follows excludes
  // the cost of leaving.
  await show('texts', 'Categories');
  const before = await readScriptMs();
  await show('longList', 'Message 1');
  openings.push((await readScriptMs()) - before);
}
await report('a list of 10,000 rows: script until its first rows show', openings, { ms: 100 });
reportValue(
  '… rows in the page',
  await page.getByRole('button', { name: /^Message \d/ }).count(),
  'rows',
  99,
);

await world.close();
process.exit();
