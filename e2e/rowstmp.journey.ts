import { test } from 'vitest';
import { openMessages } from '../server/operations/messages/numbering';
import { processRoll } from '../src/messaging/dice/rollMarkup';
import { prepareText } from '../src/messaging/text/escaping';
import { generateFirestoreId } from '../src/core/ids';
import { DESKTOP, PHONE, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, withHost } from './harness/campaign';

const world = await startWorld();

test('look', async () => {
  const [jonas, mira, theo, ben] = [await createAccount(world, 'jonas'), await createAccount(world, 'mira'), await createAccount(world, 'theodora-lindqvist'), await createAccount(world, 'ben')];
  const id = await createCampaign(world, 'The Sunken Crown', theo!, jonas!, mira!, ben!);
  const all = [jonas, mira, theo, ben] as string[];
  const roll = (text: string) => { const e = prepareText(text); const p = processRoll(e); return { text: p, ...(p !== e && { origText: e }) }; };
  await withHost(world, async ({ cloud }) => {
    await cloud.transaction(async tr => {
      tr.set(`campaigns/${id}`, { characters: { vesper: { name: 'Vesper', color: '#AC25D6', players: { [mira!]: true } }, ilse: { name: 'Sister Ilse', color: '#066ED6', players: { [jonas!]: true } }, orla: { name: 'Orla of the Lee', color: '#FF6F59', players: { [ben!]: true } } } }, true);
    });
    await cloud.transaction(async tr => {
      const messages = await openMessages(tr, id);
      const add = (player: string, character: string | undefined, more: object) => messages.add(generateFirestoreId(), { player, to: all, character, ...more });
      add(theo!, '*NARRATOR*', roll('Rain runs down the carved faces of the gate. One of them, the third from the left, seems to follow you with its eyes.'));
      add(mira!, 'vesper', roll('I lift the lantern and look for the seam. //d20+5//'));
      add(mira!, 'vesper', roll('“Whoever built this _wanted_ it found.”'));
      add(theo!, '*#*The Ferryman', roll('“Found? No, child. Only remembered.” See https://example.org/thornwell/bells/the-ninth-and-last-of-them-all?verse=12'));
      add(ben!, undefined, roll('back! my tea is ready :)'));
      add(ben!, 'orla', roll('//d20//'));
      add(ben!, undefined, { text: 'x', change: 2, changedAt: new Date() });
      add(ben!, 'gone', roll('of old'));
      add(jonas!, 'ilse', roll('I stay behind her, hand on the hilt. //2d6+3// if anything moves.'));
      add(jonas!, undefined, roll('Take your time, Ben.'));
      add(jonas!, undefined, { text: 'Friday works for me. Can we start at eight?', change: 1, changedAt: new Date() });
      add(jonas!, undefined, { text: 'x', change: 3, changedAt: new Date() });
      add(jonas!, undefined, { text: 'x', adminRemoved: true });
    });
  });
  for (const [name, viewport, theme] of [['phone', PHONE, 'light'], ['wide', DESKTOP, 'light'], ['dark', PHONE, 'dark']] as const) {
    const user = await world.join('jonas' + name, { viewport, timezoneId: 'UTC', ...(name === 'phone' && { hasTouch: true, isMobile: true }) });
    await signIn(user, 'jonas');
    await user.open(`/gallery/rowsTmp?id=${id}&theme=${theme}&extra=${name === 'phone' ? 'NEW' : 'NO_MORE_MESSAGES'}`);
    const last = user.page.getByText('Take your time, Ben.');
    await last.waitFor();
    await user.page.waitForTimeout(500);
    if (name === 'phone') {
      await last.scrollIntoViewIfNeeded();
      const box = (await last.boundingBox())!;
      const cdp = await user.context.newCDPSession(user.page);
      await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: box.x + 10, y: box.y + 8 }] });
      await user.page.waitForTimeout(700);
      await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
      await user.page.waitForTimeout(600);
      await user.photograph('options');
      await user.page.keyboard.press('Escape');
      await user.page.waitForTimeout(400);
    }
    const press = (label: string) => user.page.getByRole('button', { name: label, exact: true }).click();
    await press('Dice');
    for (const key of ['d20', '+', '2', 'd6', '3']) await press(key);
    await user.page.waitForTimeout(400);
    await user.photograph('dice');
    await user.page.getByRole('dialog').getByRole('button').first().click();
    await user.page.waitForTimeout(600);
    await user.photograph('dice-senders');
    await user.page.getByRole('dialog').getByRole('button', { name: 'Sister Ilse' }).click();
    await user.page.waitForTimeout(600);
    await press('Roll dice');
    await user.page.waitForTimeout(1500);
    await user.photograph('rolled');
    await press('Syntax');
    await user.page.waitForTimeout(300);
    await user.photograph('syntax');
    await press('Specification');
    await user.page.getByRole('button', { name: 'Roll dice' }).nth(1).click();
    await user.page.waitForTimeout(300);
    await user.photograph('specification');
    console.log(name, user.errors);
  }
});
