import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaigns, writeMessages } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import { report, reportValue, sized } from './harness';
import { createMeter } from './page';

/** The chat list of somebody with many chats: its first load, a change of its filter, and what a new message draws again. */

const CHATS = sized(60, 200);
const CHANGES = 4;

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
const names = Array.from({ length: CHATS }, (_, i) => `Campaign ${i + 1}`);
const ids = await createCampaigns(world, names, ben, anna);
const write = (campaignId: string, text: string) =>
  writeMessages(world, campaignId, { from: ben, to: [anna, ben], texts: [text] });
for (const id of ids) await write(id, 'Who is there?');

const user = await world.join('anna', { viewport: DESKTOP, onDisk: true });
const { page, context } = user;
await context.addInitScript(countRows);
const { readScriptMs, rest, measurePress, measureTasks } = await createMeter(page);

await signIn(user, 'anna');
let loading = 0;
const tasks = await measureTasks(async () => {
  const before = await readScriptMs();
  await page.getByText(`Campaign ${CHATS}`, { exact: true }).waitFor();
  // Chats out of sight are still loaded then, with pauses in which the page waits for the server.
  loading = (await rest(15)) - before;
});
reportValue(`${CHATS} chats after a sign-in: script until all are loaded`, loading, 'ms');
reportValue('… the longest task', Math.max(...tasks), 'ms');

const changes: number[] = [];
for (let i = 0; i < CHANGES; i++) {
  // In turns nothing passes the filter, and everything.
  await page.getByRole('button', { name: 'Filters' }).click();
  await page.getByRole('checkbox', { name: 'My Contacts' }).click();
  changes.push(await measurePress('APPLY'));
}
await report(
  `${CHATS} chats: script after a change of the filter`,
  changes.filter((_, i) => i % 2),
  { ms: 50 },
);

await page.evaluate(() => Object.assign(globalThis, { drawnRows: new Set() }));
// The first one only makes the page known to the counter.
for (const text of ['The door creaks', 'Nobody is there']) {
  await rest();
  await page.evaluate(() => (globalThis as Counting).drawnRows?.clear());
  await write(ids.at(-3) ?? '', text);
  await page.getByText(text).first().waitFor();
}
await rest();
reportValue(
  '… rows drawn for a new message',
  await page.evaluate(() => (globalThis as Counting).drawnRows?.size ?? 0),
  'rows',
  1,
);

await world.close();
process.exit();
