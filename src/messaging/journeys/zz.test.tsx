import { expect, test } from 'vitest';
import { openMessages } from '../../../server/operations/messages/numbering';
import { openWorld } from './world';

test('measure', async () => {
  const world = await openWorld();
  world.server.test.rehearse = false;
  const anna = await world.join('anna');
  const ben = await world.join('ben');
  const { callables } = anna.app;
  await callables.callableCampaignCreate({ campaign: { name: 'Attic' } });
  const [made] = await world.host.cloud.query({ from: 'campaigns', where: [['name', '==', 'Attic']] });
  const id = made?.id ?? '';
  await callables.callableMembersAdd({ campaignId: id, membersIds: [ben.uid] });
  await expect.poll(() => ben.getChat(id), { timeout: 9000 }).toMatchObject({ status: 1 });
  await new Promise(r => setTimeout(r, 1000));
  const own: number[] = [];
  const other: number[] = [];
  for (let i = 0; i < 15; i++) {
    const text = `t${i}`;
    const start = performance.now();
    const watch = (p: typeof anna, into: number[]) =>
      new Promise<void>(resolve => {
        const stop = p.app.data.fsMessages.where('campaignId', '==', id).onSnapshot(rows => {
          if (!rows.some(r => r.text === text)) return;
          into.push(performance.now() - start);
          setTimeout(() => stop());
          resolve();
        });
      });
    const waits = [watch(anna, own), watch(ben, other)];
    await anna.send(id, text);
    await Promise.all(waits);
    await new Promise(r => setTimeout(r, 600));
  }
  console.log('own', own.map(Math.round).sort((a, b) => a - b).join(), 'other', other.map(Math.round).sort((a, b) => a - b).join());

  await ben.loseNetwork();
  await world.host.cloud.transaction(async t => {
    const messages = await openMessages(t, id);
    for (let i = 0; i < 1000; i++) messages.add(`x${i}`, { player: anna.uid, to: [anna.uid, ben.uid], text: `m ${i}` });
  });
  const start = performance.now();
  const done: Record<string, number> = {};
  const all = new Promise<void>(resolve => {
    ben.app.data.fsMessages.where('campaignId', '==', id).orderBy('seq', 'desc').limit(1100).onSnapshot(rows => {
      const n = rows.filter(r => String(r.text).startsWith('m ')).length;
      if (n) done[n] = Math.round(performance.now() - start);
      if (n === 1000) resolve();
    });
  });
  await ben.findNetwork();
  await all;
  console.log(done);
  await world.close();
}, 60_000);
