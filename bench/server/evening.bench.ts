/*
 * Counts what an evening of play causes in calls, reads, writes and deliveries, rather than timing
 * it. The operations run against a cloud whose readers add to one shared `counts` object, while a
 * watcher on the store adds the writes and whom they reach. After the setup the counts are
 * emptied; then the messages and the sheet edits are played, and each part's counts are taken and
 * shown per message or edit.
 */
import { openHostData } from '../../server/hostData';
import type { Call, Cloud, Data, Reader } from '../../server/operations/cloud';
import * as operations from '../../server/operations/index';
import { createJobRunner } from '../../server/operations/jobRunner';
import { createFollow } from '../../server/operations/localFollowUps';
import { writeUpdate } from '../../server/operations/localWrites';
import { changes } from '../../server/operations/records';
import { createAccess } from '../../server/protocols/documents/access';
import { commitWrites } from '../../server/protocols/documents/commit';
import { toPlain } from '../../server/store/documents/plain';
import { makeFolder } from '../../server/testParts';
import type { GroupedType } from '../../src/core/groupedTypes';
import { generateFirestoreId } from '../../src/core/ids';
import { reportValue } from '../harness';

/**
 * What a real project counts in an evening: five people whose apps are open write 300 messages and change their sheets 60
 * times. docs/production.md turns it into money.
 */

const PEOPLE = ['ada', 'bob', 'cyd', 'dan', 'eve'];
const MESSAGES = 300;
const EDITS = 60;

const folder = makeFolder();
const host = openHostData(folder.path);
const counts = { calls: 0, reads: 0, delivered: 0, writes: 0, nodes: 0 };

/**
 * Wraps only the reading half. The result has to be spread after the original, so that its `get`
 * and `query` replace the uncounted ones.
 */
const countReader = ({ get, query }: Reader): Reader => ({
  get: path => {
    // Counts before the answer is known, so a document that does not exist costs a read as well.
    counts.reads++;
    return get(path);
  },
  query: async asked => {
    const found = await query(asked);
    // An empty answer counts as one.
    counts.reads += Math.max(1, found.length);
    return found;
  },
});

const cloud: Cloud = {
  ...host.cloud,
  ...countReader(host.cloud),
  // A transaction reads through an object of its own, which must be wrapped too, or its reads
  // would be missed. Its writes are left to the watcher.
  transaction: run => host.cloud.transaction(stored => run({ ...stored, ...countReader(stored) })),
  realtime: {
    get: path => {
      counts.nodes++;
      return host.cloud.realtime.get(path);
    },
    update: changes => {
      // One update counts once, however many paths it changes.
      counts.nodes++;
      return host.cloud.realtime.update(changes);
    },
  },
};

// An open app follows whatever the access rules show it of its campaigns, but for the log of a sheet.
host.documents.watch(({ changes }) => {
  for (const { path, after } of changes) {
    counts.writes++;
    // The log of a sheet counts as a write, but is delivered to nobody.
    if (path.includes('/changes/')) continue;
    const data = after && toPlain(after.fields);
    // One delivery for each person whom the rules let read the document: a message that all five
    // may see adds 5.
    counts.delivered += PEOPLE.filter(uid => host.rules.readDocument({ uid }, path, data)).length;
  }
});

/**
 * Lacks the user, whom `run` adds for each call, so that one set of tools serves all five.
 */
const call: Omit<Call, 'uid'> = { cloud, now: () => new Date(), id: generateFirestoreId, isDev: false };
const run = async (uid: string, name: GroupedType | 'sendMessage', args: Data) => {
  counts.calls++;
  await (operations.grouped[name] ?? operations.direct[name])?.({ ...call, uid }, args);
};

for (const uid of PEOPLE) {
  const times = { createdAt: 0, lastLoginAt: 0, sessionsSince: 0 };
  const email = `${uid}@example.org`;
  host.accounts.save({ uid, email, emailVerified: true, disabled: false, identities: [], ...times });
  await run(uid, 'USER_INITIAL_SETUP', { name: uid, username: uid, terms: true, version: '1', locale: 'en' });
}
await run('ada', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic' } });
/**
 * Asks the host directly, past the counters.
 */
const [campaign] = await host.cloud.query({ from: 'campaigns', where: [['name', '==', 'Attic']] });
const campaignId = campaign?.id ?? '';
await run('ada', 'MEMBERS_ADD', { campaignId, membersIds: PEOPLE.slice(1) });
await run('ada', 'CHARACTER_CREATE', { campaignId, character: { name: 'Hero' } });
const [hero] = await host.cloud.query({ from: `campaigns/${campaignId}/characters` });
await createJobRunner(operations, { ...call, uid: '' }).run();

/** Watchers hear of a commit right after it. */
const take = async () => {
  await new Promise(resolve => setImmediate(resolve));
  // Copies before emptying. The counters hold on to `counts` itself, so it must be changed in
  // place and never replaced.
  const taken = { ...counts };
  for (const name of Object.keys(counts) as (keyof typeof counts)[]) counts[name] = 0;
  return taken;
};
const show = (name: string, taken: typeof counts, times: number) => {
  // 1,500 deliveries over 300 messages are shown as 5 each.
  for (const [what, count] of Object.entries(taken)) reportValue(`${name}: ${what}`, count / times, 'each');
};
// Throws away what the setup has counted.
await take();

for (let i = 0; i < MESSAGES; i++) {
  // Every third message rolls dice, 100 of the 300. The five people write in turn, 60 messages
  // each.
  const text = i % 3 ? 'The stairs creak, and somebody holds their breath.' : 'I listen: //d20+4//';
  const uid = PEOPLE[i % PEOPLE.length] ?? '';
  await run(uid, 'sendMessage', { campaignId, messageId: generateFirestoreId(), message: { text } });
}
show(`${MESSAGES} messages`, await take(), MESSAGES);

/**
 * Follow-ups read straight from the documents here, not through the counting cloud, so this reader
 * does its own counting.
 */
const follow = createFollow(
  {
    get: path => {
      counts.reads++;
      return host.documents.get(path);
    },
  },
  operations.followUps,
);
for (let i = 0; i < EDITS; i++) {
  const access = createAccess({ guard: host.rules, follow, verify: () => ({ uid: 'ada' }) }, 'ada');
  // Nine fields take turns, and the value is the number of the edit: field0 gets 0, then 9, then
  // 18. So each edit really changes something.
  const edit = { _changeUserId: 'ada', [`sheet.field${i % 9}`]: { value: String(i) } };
  commitWrites(host.documents, access, [writeUpdate(hero?.path ?? '', changes(edit))]);
  // What follows a write is a call of its own there.
  counts.calls++;
}
show(`${EDITS} changes of a sheet`, await take(), EDITS);
host.close();
folder.remove();
process.exit();
