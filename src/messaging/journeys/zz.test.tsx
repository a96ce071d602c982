/*
 * Lets two users write to each other in a world that is opened once and closed after the tests.
 * Flo sends Ed three messages and Ed's read position is moved to the first; a second device of
 * Ed's is then restarted as soon as it has the chat. What it must reach after that is the right
 * unread count and chat status.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type Player, type World } from './world';

const WAIT = { timeout: 15_000 };
const seen = (read: () => unknown) => expect.poll(read, WAIT);
let world: World;
beforeAll(async () => { world = await openWorld(); });
afterAll(() => world.close());
const gather = async (owner: Player, ...others: Player[]) => {
  const name = `A ${Math.random().toString(36).slice(2, 10)}`;
  await owner.app.callables.callableCampaignCreate({ campaign: { name } });
  const [made] = await world.host.cloud.query({ from: 'campaigns', where: [['name', '==', name]] });
  const campaignId = made?.id ?? '';
  if (others.length) await owner.app.callables.callableMembersAdd({ campaignId, membersIds: others.map(({ uid }) => uid) });
  for (const player of [owner, ...others]) await seen(() => player.getChat(campaignId)).toMatchObject({ status: 1, name });
  return campaignId;
};
const statuses = async (p: Player, id: string) => (await p.getMessages(id)).filter(m => !m.system && m.status !== 3).map(m => [m.text, m.status]);

test('a first start that is cut off is taken up by the next', async () => {
  const [ed, flo] = [await world.join('ed'), await world.join('flo')];
  // Sorted, so that the id does not depend on whose uid comes first.
  const id = [ed.uid, flo.uid].sort().join(',');
  for (const text of ['1', '2', '3']) await flo.send(id, text);
  await seen(() => ed.countUnread()).toBe(3);
  await ed.app.reading.setChatSeq(id, ed.uid, 1);
  const desk = await ed.openOtherDevice();
  // Asks every millisecond, so that the restart follows closely on the chat's first appearance.
  await expect.poll(() => desk.getChat(id), { ...WAIT, interval: 1 }).toBeTruthy();
  console.log(await desk.getChat(id).then(c => c?.status), await desk.countUnread());
  const reopened = await desk.restart();
  // Three were sent and the position stands at 1, which leaves two.
  await seen(() => reopened.countUnread()).toBe(2);
  await seen(() => reopened.getChat(id)).toMatchObject({ status: 1 });
  await Promise.all([ed.stop(), flo.stop(), reopened.stop()]);
});
