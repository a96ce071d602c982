/*
 * Tests two things that the cloud's rules rely on: the nodes that tell who belongs to a campaign,
 * and the taking back of field values that rules cannot check. All tests share one cloud of test
 * people, opened before the first and closed after the last. The membership tests wrap that cloud
 * with `withMemberNodes`, while the last one writes directly and then calls `mendWrite` itself.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GroupedType } from '../../src/core/groupedTypes';
import { generateFirestoreId } from '../../src/core/ids';
import { type Data, without } from '../operations/cloud';
import * as operations from '../operations/index';
import { memberNode } from '../operations/paths';
import { newRecord } from '../operations/records';
import { openTestPeople } from '../operations/testPeople';
import { withMemberNodes } from './memberNodes';
import { mendWrite } from './mendWrite';

const people = openTestPeople();
beforeAll(() => people.join('ada', 'bob', 'cyd'));
afterAll(() => people.close());

test("the rules for nodes learn who belongs to a campaign before the operation's answer", async () => {
  const cloud = withMemberNodes(people.cloud);
  const call = { cloud, now: () => new Date(), id: generateFirestoreId, isDev: true };
  const run = (uid: string, name: GroupedType, args: Data) =>
    operations.grouped[name]?.({ ...call, uid }, args);
  const getNodes = (id: string) =>
    Promise.all(['ada', 'bob', 'cyd'].map(uid => cloud.realtime.get(memberNode(id, uid))));

  await run('ada', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic' } });
  const own = await cloud.query({ from: 'campaigns', where: [['name', '==', 'Attic']] });
  const campaignId = own[0]?.id ?? '';
  // The order is ada, bob, cyd. Null means that no node is stored for that person.
  expect(await getNodes(campaignId)).toEqual([true, null, null]);
  await run('ada', 'MEMBERS_ADD', { campaignId, membersIds: ['bob', 'cyd'] });
  await run('ada', 'MEMBER_REMOVE', { campaignId, memberId: 'cyd' });
  await run('bob', 'MEMBER_LEAVE', { campaignId });
  // Those who have gone read false and not null as long as their own document of the campaign is
  // still there.
  expect(await getNodes(campaignId)).toEqual([true, false, false]);
  await run('ada', 'MEMBERS_ADD', { campaignId, membersIds: ['bob'] });
  expect(await getNodes(campaignId)).toEqual([true, true, false]);
  // With cyd's own document gone too, the node turns from false to null.
  await cloud.transaction(async transaction => transaction.remove(`users/cyd/campaigns/${campaignId}`));
  expect(await getNodes(campaignId)).toEqual([true, true, null]);
});

test('of two changes of members at once neither leaves an old state for the rules', async () => {
  const quick = withMemberNodes(people.cloud);
  const { realtime } = people.cloud;
  let isFirst = true;
  // Both wrappers work on the same data, but only the node updates of `slow` are held up.
  const slow = withMemberNodes({
    ...people.cloud,
    realtime: {
      ...realtime,
      update: async nodes => {
        // Bob has gone before the news of his coming arrives.
        if (isFirst)
          await quick.transaction(async ({ update }) =>
            update('campaigns/c2', { membersArray: without('bob') }),
          );
        // The outdated `true` for bob is now written over the newer state. `withMemberNodes` then
        // reads again, finds null for bob, sees that this differs from what it wrote and updates
        // once more, this time without a detour.
        isFirst = false;
        await realtime.update(nodes);
      },
    },
  });
  await slow.transaction(async ({ set }) => set('campaigns/c2', newRecord({ membersArray: ['ada', 'bob'] })));
  expect(await realtime.get(memberNode('c2', 'ada'))).toBe(true);
  expect(await realtime.get(memberNode('c2', 'bob'))).toBeNull();
});

test('what the rules cannot see in a sheet is taken back', async () => {
  const { cloud } = people;
  const path = 'campaigns/c1/characters/hero';
  const before = { name: 'Hero', sheet: { luck: { value: 1 }, odd: { type: 'old' } }, inventoryOrder: [] };
  // `later` plays somebody else's change: it is in the stored document, but not in the `after`
  // that `mendWrite` is given.
  const write = async (changed: Data, later: Data = {}) => {
    const after = { ...before, ...changed };
    await cloud.transaction(async ({ set }) => set(path, newRecord({ ...after, ...later })));
    const left = await mendWrite(cloud, path, before, after);
    const { _deleted, _createdAt, _savedAt, ...stored } = (await cloud.get(path)) ?? {};
    // With `later` the two differ rightly, since the result describes only what is left of this
    // write.
    if (!Object.keys(later).length) expect(left).toEqual(stored);
    return stored;
  };
  const { sheet } = before;
  const good = { sheet: { ...sheet, luck: { value: 2 }, wit: { value: 'x' } }, inventoryOrder: ['rope'] };
  expect(await write(good)).toEqual({ ...before, ...good });

  // Each pair is laid over `before`. A refused entry goes back to its old value, as `luck` does to
  // 1, or vanishes if it is new, as `wit: 'text'` does. The last sheet holds 200 × 4096 = 819,200
  // characters, and there the old sheet returns whole.
  const cases: [written: Data, mended: Data][] = [
    [
      { sheet: { ...sheet, luck: { type: '__DELETE__' }, wit: { value: 2 } } },
      { sheet: { ...sheet, wit: { value: 2 } } },
    ],
    [{ sheet: { ...sheet, __x__: { value: 1 }, wit: 'text' } }, {}],
    [
      { sheet: { ...sheet, constructor: { value: 1 }, wit: { value: 2 } } },
      { sheet: { ...sheet, wit: { value: 2 } } },
    ],
    [{ inventory: { rope: { id: 'rope', type: '__DELETE__' } }, inventoryOrder: [{}] }, { inventory: {} }],
    [
      {
        sheet: Object.fromEntries(
          Array.from({ length: 200 }, (_, i) => [`n${i}`, { value: 'x'.repeat(4096) }]),
        ),
      },
      {},
    ],
  ];
  for (const [written, mended] of cases) expect(await write(written)).toEqual({ ...before, ...mended });
  // What somebody else has written in the meantime stays.
  const later = { sheet: { luck: { value: { deep: 1 } }, wit: { value: 3 } } };
  // The transaction judges the document as it is now: the refused `luck` goes back to 1, and the
  // other writer's `wit` of 3 stays.
  expect(await write({ sheet: { luck: { value: { deep: 1 } } } }, later)).toEqual({
    ...before,
    sheet: { luck: { value: 1 }, wit: { value: 3 } },
  });
});
