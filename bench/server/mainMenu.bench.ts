import { createAccount, signIn } from '../../e2e/harness/account';
import { createCampaign, writeMessages } from '../../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../../e2e/harness/world';
import { buildWeb } from '../../scripts/web';
import { report, reportValue } from '../harness';

/** The chat list of somebody with 200 chats: what a change of its filter costs, and what a new message draws again. */

const CHATS = 200;
const CHANGES = 10;

interface Fiber {
  flags: number;
  key: string | null;
  type?: { displayName?: string } | string | null;
  child: Fiber | null;
  sibling: Fiber | null;
}
interface Counting {
  /** The rows in which anything was drawn since it was emptied; none are counted before it is there. */
  drawnRows?: Set<Fiber['key']>;
}

/** Runs in the page, before React: it reports each commit to developers' tools. */
const countRows = () => {
  const DREW = 1;
  const counting = globalThis as Counting;
  let shown = new Set<Fiber>();
  const onCommitFiberRoot = (_: unknown, { current }: { current: Fiber }) => {
    if (!counting.drawnRows) return;
    const next = new Set<Fiber>();
    const walk = (fiber: Fiber | null, row?: string | null) => {
      for (let at = fiber; at; at = at.sibling) {
        next.add(at);
        const isRow = typeof at.type === 'object' && at.type?.displayName === 'ChatItem';
        const inRow = isRow ? JSON.stringify((at as { memoizedProps?: unknown }).memoizedProps) : row;
        // React keeps the fibers of what it did not draw.
        if (inRow && !shown.has(at) && at.flags & DREW) {
          counting.drawnRows?.add(/"key":"([^"]+)"/.exec(inRow)?.[1] ?? inRow);
        }
        walk(at.child, inRow);
      }
    };
    walk(current);
    shown = next;
  };
  const ignore = () => undefined;
  Object.assign(globalThis, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      ...{ supportsFiber: true, inject: () => 1, onCommitFiberRoot },
      ...{ onCommitFiberUnmount: ignore, onPostCommitFiberRoot: ignore, checkDCE: ignore },
    },
  });
};

const world = await openWorld({ journey: 'chatList', pageFolder: await buildWeb('dev') });
const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
const ids: string[] = [];
for (let i = 1; i <= CHATS; i++) ids.push(await createCampaign(world, `Campaign ${i}`, ben, anna));

const user = await world.join('anna', { viewport: DESKTOP, onDisk: true });
const { page, context } = user;
await context.addInitScript(countRows);
await signIn(user, 'anna');
const browser = await context.newCDPSession(page);
await browser.send('Performance.enable');
const readScriptMs = async () => {
  const { metrics } = await browser.send('Performance.getMetrics');
  return 1000 * (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN);
};
/** What a press has caused is done by then; the page itself never rests wholly. */
const rest = async (ms = 1000) => {
  await page.waitForTimeout(ms);
  return readScriptMs();
};
const row = (name: string) => page.getByText(name, { exact: true });
await row(`Campaign ${CHATS}`).waitFor();
// The chats are loaded a few at a time, the last ones out of sight.
for (let isLoading = true; isLoading; ) {
  const before = await readScriptMs();
  isLoading = (await rest(5000)) - before > 100;
}

const press = (name: string) => page.getByRole('button', { name }).click();
const getFilterCost = async (kind: string) => {
  await press('Filters');
  await page.getByRole('checkbox', { name: kind }).click();
  const before = await rest();
  await press('APPLY');
  return (await rest()) - before;
};
const changes: number[] = [];
// In turns nothing passes the filter, and everything.
for (let i = 0; i < CHANGES; i++) changes.push(await getFilterCost('My Contacts'));
await report(`${CHATS} chats: script after a change of the filter`, changes, { ms: 50 });

await page.evaluate(() => Object.assign(globalThis, { drawnRows: new Set() }));
const write = (text: string) =>
  writeMessages(world, ids.at(-3) ?? '', { from: ben, to: [anna, ben], texts: [text] });
// The first one only makes the page known to the counter.
await write('First');
await page.getByText('First').waitFor();
await rest();
await page.evaluate(() => (globalThis as Counting).drawnRows?.clear());
await write('Second');
await page.getByText('Second').waitFor();
await rest();
reportValue(
  '… rows drawn for a new message',
  await page.evaluate(() => (globalThis as Counting).drawnRows?.size ?? 0),
  'rows',
  1,
);

await world.close();
process.exit();
