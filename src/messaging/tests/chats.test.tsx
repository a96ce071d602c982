import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Confirmation } from '../../core/host';
import { openWorld, type Player, seen, type World } from './world';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

test('a member who left and was added again finds the same chat on every road', async () => {
  const [wim, xena] = [await world.join('wim'), await world.join('xena')];
  const id = await world.gather(wim, xena);
  await wim.send(id, 'Welcome');
  await seen(() => xena.read(id)).toEqual(['Welcome']);
  const asleep = await xena.openOtherDevice();
  await seen(() => asleep.read(id)).toEqual(['Welcome']);
  await asleep.stop();

  await xena.app.callables.callableMemberLeave({ campaignId: id });
  await seen(() => xena.getChat(id)).toMatchObject({ status: 4 });
  await seen(() => xena.app.data.fsCampaigns.doc(id).get()).toMatchObject({ localStatus: 2 });
  const secret = await wim.send(id, 'She is gone');
  await seen(() => world.host.cloud.get(`campaigns/${id}/messages/${secret}`)).toBeTruthy();
  await wim.app.callables.callableMembersAdd({ campaignId: id, membersIds: [xena.uid] });
  await wim.send(id, 'Welcome back');

  const devices = [xena, await asleep.restart(), await xena.openOtherDevice()];
  for (const device of devices) {
    await seen(() => device.read(id)).toEqual(['Welcome', 'Welcome back']);
    await seen(() => device.getChat(id)).toMatchObject({ status: 1, type: 0 });
    await seen(() => device.app.data.fsCampaigns.doc(id).get()).toMatchObject({
      ...{ localStatus: 1, membersArray: expect.arrayContaining([xena.uid]) },
    });
  }

  // A page of the chat's past: what was written meanwhile will not come, and nothing is older than the first arrival.
  await xena.app.download.downloadMessages(id, xena.uid, 7);
  const past = (await xena.getMessages(id)).map(({ seq, status, system }) => [seq, system ?? status]);
  expect(past).toEqual([
    [1, 'NO_MORE_MESSAGES'],
    [2, 'MEMBER_ADDED'],
    [3, 1],
    [4, 'MEMBER_LEFT'],
    [5, 3],
    [6, 'MEMBER_ADDED'],
    [7, 1],
  ]);
  await Promise.all([wim, ...devices].map(player => player.stop()));
});

test('a chat that is deleted goes from all devices; a private one comes back with the next message', async () => {
  const [jana, kurt] = [await world.join('jana'), await world.join('kurt')];
  const { confirmDeleteChat } = await import('../chats/confirmDeleteChat');
  const { registerHost } = await import('../../core/host');
  const toasts: string[] = [];
  registerHost({
    confirm: ({ onConfirm }: Confirmation) => onConfirm?.(),
    toast: (_, text) => void toasts.push(text),
  });
  const campaignId = await world.gather(jana, kurt);
  await jana.send(campaignId, 'Hi');
  await seen(() => kurt.read(campaignId)).toEqual(['Hi']);
  await world.write(`campaigns/${campaignId}/characters/hero`, { name: 'Vesper' });
  const desk = await kurt.openOtherDevice();
  await seen(() => desk.getChat(campaignId)).toMatchObject({ status: 1 });
  const readHeroes = ({ app }: Player) =>
    app.data.syncDb.collection(`campaigns/${campaignId}/characters`).get();
  const getHeroes = () => readHeroes(kurt);
  // Strangers may have added them and filled the sheets, until they have opened the campaign somewhere.
  expect(await readHeroes(desk)).toEqual([]);
  await desk.app.reading.setChatSeq(campaignId, kurt.uid, 1);
  for (const device of [kurt, desk]) await seen(() => readHeroes(device)).toHaveLength(1);
  await kurt.app.callables.callableMemberLeave({ campaignId });
  for (const device of [kurt, desk])
    await seen(() => device.getChat(campaignId)).toMatchObject({ status: 4 });
  // What was said until then can be read on either.
  expect(await desk.countUnread()).toBeGreaterThan(0);
  await kurt.app.reading.markAllAsRead();
  await seen(() => desk.countUnread()).toBe(0);
  confirmDeleteChat(campaignId, 'Attic', 0);
  for (const device of [kurt, desk]) {
    await seen(() => device.getChat(campaignId)).toBeUndefined();
    await seen(() => device.getMessages(campaignId)).toEqual([]);
  }
  expect(await getHeroes()).toEqual([]);
  await jana.app.callables.callableMembersAdd({ campaignId, membersIds: [kurt.uid] });
  await seen(getHeroes).toHaveLength(1);

  const chatId = [jana.uid, kurt.uid].sort().join(',');
  await jana.send(chatId, 'Are you there?');
  await seen(() => kurt.read(chatId)).toEqual(['Are you there?']);
  confirmDeleteChat(chatId, 'jana', 1);
  for (const device of [kurt, desk]) await seen(() => device.getChat(chatId)).toBeUndefined();
  await seen(() => toasts).toEqual(['client:chat.delete.campaignDeleted', 'client:chat.delete.chatDeleted']);
  await jana.send(chatId, 'Hello?');
  for (const device of [kurt, desk]) {
    await seen(() => device.getChat(chatId)).toMatchObject({ name: 'jana', status: 1 });
    await seen(async () => (await device.read(chatId)).at(-1)).toBe('Hello?');
  }
  await Promise.all([jana.stop(), kurt.stop(), desk.stop()]);
});

test('a deleted private chat comes back with the next message, on a new device too', async () => {
  const [gus, hal] = [await world.join('gus'), await world.join('hal')];
  const id = [gus.uid, hal.uid].sort().join(',');
  await gus.send(id, 'One');
  await seen(() => hal.read(id)).toEqual(['One']);
  await hal.app.userCampaigns.updateUserCampaignStatus(id, 3);
  await hal.app.deleteChat.deleteChat(id);
  await seen(() => world.host.cloud.get(`users/${hal.uid}/campaigns/${id}`)).toMatchObject({ userStatus: 3 });
  await gus.send(id, 'Two');
  const other = await hal.openOtherDevice();
  for (const device of [hal, other]) {
    await seen(() => device.getChat(id)).toMatchObject({ name: 'gus', status: 1 });
    await seen(async () => (await device.read(id)).at(-1)).toBe('Two');
    expect(await device.app.data.fsCampaigns.doc(id).get()).toMatchObject({ localStatus: 1 });
  }
  await Promise.all([gus.stop(), hal.stop(), other.stop()]);
});

test('who archives a private chat before its first message sees it when that comes', async () => {
  const [ole, pia] = [await world.join('ole'), await world.join('pia')];
  const id = [ole.uid, pia.uid].sort().join(',');
  await seen(() => pia.isLoading()).toBe(false);
  await pia.app.data.setChat(id, { name: 'ole', type: 1, status: 6 });
  await pia.app.userCampaigns.updateUserCampaignStatus(id, 1);
  // Refused, as there is no record yet.
  await pia.app.firestore.waitForPendingWrites(pia.app.cloudData.getFirestore());
  await ole.send(id, 'Hi');
  await seen(() => pia.getChat(id)).toMatchObject({ status: 1 });
  expect((await pia.getChat(id))?.userStatus ?? null).toBeNull();
  await Promise.all([ole.stop(), pia.stop()]);
});

test('who deletes a campaign hears that it is done, though the first answer was lost', async () => {
  const oda = await world.join('oda');
  const id = await world.gather(oda);
  const { fetch } = globalThis;
  let lost = 0;
  globalThis.fetch = async (input, init) => {
    const answer = await fetch(input, init);
    if (JSON.stringify(init?.body)?.includes('CAMPAIGN_DELETE') && !lost++)
      throw new TypeError('Failed to fetch');
    return answer;
  };
  await oda.app.callables.callableCampaignDelete({ campaignId: id });
  globalThis.fetch = fetch;
  expect(lost).toBe(2);
  await seen(() => oda.getChat(id)).toMatchObject({ status: 4 });
  await oda.stop();
});

test('a flag of a chat that the server refuses goes back in the chat list', async () => {
  const max = await world.join('max');
  const id = await world.gather(max);
  const { test } = world.server;
  test.refuseWrites = [`users/${max.uid}/campaigns`];
  await max.app.userCampaigns.updateUserCampaignStatus(id, 1);
  await seen(async () => (await max.getChat(id))?.userStatus ?? null).toBeNull();
  test.refuseWrites = [];
  await max.app.userCampaigns.updateUserCampaignStatus(id, 1);
  await seen(() => world.host.cloud.get(`users/${max.uid}/campaigns/${id}`)).toMatchObject({ userStatus: 1 });
  expect(await max.getChat(id)).toMatchObject({ userStatus: 1 });
  await max.stop();
});
