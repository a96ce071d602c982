import { renderHook } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type Player, seen, type World } from './world';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

interface Status {
  o: boolean;
  lo: number;
}

test('a request to join stands in the list of its sender, and with the owner while the campaign is listed', async () => {
  const [gina, hugo] = [await world.join('gina'), await world.join('hugo')];
  const campaignId = await world.gather(gina);
  const listing = `lookingForPlayers/${campaignId}`;
  await world.write(listing, { owner: gina.uid, enabled: true, name: 'Attic' });
  await seen(() => gina.getChat(campaignId)).toMatchObject({ lookingForPlayers: true });

  const request = { userId: hugo.uid, ownerId: gina.uid, campaignId, done: false, lfp: { name: 'Attic' } };
  const change = (changes: object) => world.write('askingToJoin/r1', { ...request, ...changes });
  await change({ status: 'ASKED' });
  const getAsked = () => gina.app.data.askedToJoin.get();
  await seen(() => hugo.getChat('r1')).toMatchObject({ type: 2, status: 1, name: 'Attic', campaignId });
  await seen(getAsked).toMatchObject([{ key: 'r1', userId: hugo.uid }]);

  await change({ status: 'ACCEPTED', reply: 'Come in' });
  await seen(getAsked).toEqual([]);
  await seen(() => hugo.app.data.fsAskingToJoin.doc('r1').get()).toMatchObject({ reply: 'Come in' });
  expect(await hugo.getChat('r1')).toBeTruthy();
  await change({ status: 'ACKED' });
  await seen(() => hugo.getChat('r1')).toBeUndefined();
  expect(await hugo.app.data.fsAskingToJoin.doc('r1').get()).toBeTruthy();
  await change({ status: 'ACKED', done: true });
  await seen(() => hugo.app.data.fsAskingToJoin.doc('r1').get()).toBeUndefined();

  await world.write(listing, { enabled: false });
  await seen(() => gina.getChat(campaignId)).toMatchObject({ lookingForPlayers: false });
  await Promise.all([gina.stop(), hugo.stop()]);
});

test('the chat list takes up what changed while it was being made, or while the app was closed', async () => {
  const [mona, nils] = [await world.join('mona'), await world.join('nils')];
  const campaignId = await world.gather(mona, nils);
  const listing = { owner: mona.uid, name: 'Attic' };
  await world.write(`lookingForPlayers/${campaignId}`, { ...listing, enabled: false });

  // Listed when a new device has read the draft, and still waits for the characters.
  let sendCharacters = () => {};
  const characters = new Promise<void>(resolve => {
    sendCharacters = resolve;
  });
  const { fetch } = globalThis;
  globalThis.fetch = async (input, init) => {
    if (typeof init?.body === 'string' && init.body.includes('"characters"')) await characters;
    return fetch(input, init);
  };
  const desk = await mona.openOtherDevice();
  const getListing = () => desk.app.data.fsLookingForPlayers.doc(campaignId).get();
  await seen(() => desk.getChat(campaignId)).toMatchObject({ status: 0 });
  await seen(getListing).toMatchObject({ enabled: false });
  await world.write(`lookingForPlayers/${campaignId}`, { ...listing, enabled: true });
  await seen(() => desk.getChat(campaignId)).toMatchObject({ lookingForPlayers: true });
  sendCharacters();
  globalThis.fetch = fetch;
  await seen(() => desk.getChat(campaignId)).toMatchObject({ status: 1, lookingForPlayers: true });

  // The app ends between a request and its row.
  const request = { userId: nils.uid, ownerId: mona.uid, campaignId, done: false, status: 'ASKED' };
  for (const id of ['early', 'late']) {
    await world.write(`askingToJoin/${id}`, request);
    await seen(() => nils.getChat(id)).toMatchObject({ type: 2 });
  }
  const row = await nils.getChat('late');
  const { callables } = mona.app;
  await callables.callableMemberRemove({ campaignId, memberId: nils.uid });
  await seen(() => nils.getChat(campaignId)).toMatchObject({ status: 4 });
  await world.write('askingToJoin/late', { ...request, done: true });
  await seen(() => nils.getChat('late')).toBeUndefined();
  if (row) await nils.app.data.setChat('late', row);
  await nils.app.data.deleteChatRow('early');
  await nils.stop();

  // Back in the campaign, and removed again.
  await callables.callableMembersAdd({ campaignId, membersIds: [nils.uid] });
  await callables.callableCampaignUpdate({ campaignId, campaign: { name: 'Cellar' } });
  await callables.callableMemberRemove({ campaignId, memberId: nils.uid });
  const later = await nils.restart();
  await seen(() => later.getChat('early')).toMatchObject({ type: 2 });
  await seen(() => later.getChat('late')).toBeUndefined();
  await seen(() => later.getChat(campaignId)).toMatchObject({ status: 4, name: 'Cellar' });
  await Promise.all([mona.stop(), desk.stop(), later.stop()]);
});

test('a user is there while one of their devices is', async () => {
  const ivan = await world.join('ivan');
  const states = { phone: 'active', desk: 'active' };
  const listeners = new Map<string, (state: string) => void>();
  const appear = async (device: keyof typeof states, player: Player) => {
    const { followPresence } = await import('../presence/presence');
    const database = player.app.cloudData.getDatabase();
    const getAppState = () => states[device];
    const onAppStateChange = (report: (state: string) => void) => {
      listeners.set(device, report);
      return () => listeners.delete(device);
    };
    return followPresence({ database, getAppState, onAppStateChange }, ivan.uid);
  };
  const move = (device: keyof typeof states, state: string) => {
    states[device] = state;
    listeners.get(device)?.(state);
  };
  const getStatus = async () => (await world.host.cloud.realtime.get(`usersStatus/${ivan.uid}`)) as Status;
  const isOnline = async () => (await getStatus()).o;

  await appear('phone', ivan);
  await seen(isOnline).toBe(true);
  move('phone', 'background');
  await seen(isOnline).toBe(false);
  const other = await ivan.openOtherDevice();
  const leaveDesk = await appear('desk', other);
  await seen(isOnline).toBe(true);
  // The phone loses its connection: the server says so, and the other device that it is still there.
  const left = Date.now();
  await ivan.stop();
  await seen(async () => (await getStatus()).o && (await getStatus()).lo > left).toBe(true);
  leaveDesk();
  await seen(isOnline).toBe(false);

  // The record goes with the account, and nothing that the device still says brings it back.
  const leaveAgain = await appear('desk', other);
  await seen(isOnline).toBe(true);
  await world.host.cloud.realtime.update({ [`usersStatus/${ivan.uid}`]: null });
  const { get, ref } = await import('firebase/database');
  const database = other.app.cloudData.getDatabase();
  await seen(async () => (await get(ref(database, `usersStatus/${ivan.uid}`))).exists()).toBe(false);
  leaveAgain();
  await other.stop();
  expect(await getStatus()).toBeNull();
});

test('a character that is made where nobody talks shows at once, and stays without the network', async () => {
  const first = await world.join('lena');
  const campaignId = await world.gather(first);
  // The loaders leave a campaign alone in which nothing has happened for so long.
  const longAgo = new Date(2020, 1, 1);
  await first.app.data.updateChat(campaignId, { lastActivityAt: longAgo }, true);
  await first.app.data.deviceDb.collection('campaigns').doc(campaignId).update({ lastActiveAt: longAgo });
  const lena = await first.restart();
  const { useCharacterSheet, useSheetTemplate } = lena.app.sheets;
  const drawings: [name: unknown, isLoading: boolean][] = [];
  const draw = () =>
    renderHook(() => {
      const [hero, { loading }] = useCharacterSheet(campaignId, 'hero');
      drawings.push([hero?.name, loading]);
      const [narrator] = useCharacterSheet(campaignId, '*NARRATOR*');
      return { hero, narrator, template: useSheetTemplate(campaignId)[0] };
    });
  const hero = { name: 'Vesper', sheet: { str: { value: 16 } } };
  const template = { sheetTemplate: [{ id: 'str', label: 'Str', type: 'number' }] };
  await world.write(`campaigns/${campaignId}/characters/hero`, hero);
  await world.write(`campaigns/${campaignId}/sheetTemplates/${campaignId}`, template);
  const screen = draw();
  const shown = { hero: { key: 'hero', ...hero }, template };
  await seen(() => screen.result.current).toMatchObject(shown);
  expect(screen.result.current.narrator).toBeUndefined();
  // Never "there is none" on the way.
  expect(drawings).not.toContainEqual([undefined, false]);
  screen.unmount();

  await lena.loseNetwork();
  const later = draw();
  await seen(() => later.result.current).toMatchObject(shown);
  later.unmount();

  // What the device holds can be read when the campaign is over.
  await lena.findNetwork();
  await lena.app.callables.callableCampaignDelete({ campaignId });
  await seen(() => lena.getChat(campaignId)).toMatchObject({ status: 4 });
  const last = draw();
  await seen(() => last.result.current).toMatchObject(shown);
  last.unmount();
  await lena.stop();
});
