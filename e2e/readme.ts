import { readFileSync, writeFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openHostData } from '../server/hostData';
import type { Call, Data, Operation } from '../server/operations/cloud';
import { direct, grouped } from '../server/operations/index';
import { addSamples } from '../server/samples';
import { CHAT_NARRATOR, CHAT_NPC } from '../src/core/constants';
import { generateFirestoreId } from '../src/core/ids';
import { USERS_STATUS } from '../src/core/paths';
import { MINUTE } from '../src/core/time';
import { DESKTOP, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { inChat } from './harness/chat';

// Takes the pictures of the README: `README=1 npx vitest run -c e2e/vitest.config.mts`. It needs a font with emoji.

const [MIRA, JONAS, ADAEZE, TOMAS, KEIKO] = ['sample-1', 'sample-2', 'sample-3', 'sample-4', 'sample-5'];
/** The hour in the pictures, whatever the clock of this machine says. */
const EVENING = 20;

const world = await startWorld();

/** The browser draws a picture anew in another format. */
const convert = (page: Page, source: Buffer, type: 'image/jpeg' | 'image/webp') =>
  page.evaluate(
    async ([base64, wanted]) => {
      const image = new Image();
      image.src = `data:image/png;base64,${base64}`;
      await image.decode();
      const size = { width: image.naturalWidth, height: image.naturalHeight };
      const canvas = Object.assign(document.createElement('canvas'), size);
      canvas.getContext('2d')?.drawImage(image, 0, 0);
      return canvas.toDataURL(wanted, 0.86);
    },
    [source.toString('base64'), type] as const,
  );

const readSample = (name: string) =>
  `data:image/jpeg;base64,${readFileSync(`server/samples/pictures/${name}.jpg`).toString('base64')}`;

/** What `me` finds: a campaign in the middle of its evening, and others in the list. Answers the campaign's id. */
const play = async (me: string, portraits: Record<'briar' | 'elowen' | 'wick', string>) => {
  // People think between two messages.
  let time = Date.now();
  const host = openHostData(world.dataFolder, { now: () => time });
  const run = async (uid: string, operation: Operation | undefined, args: Data) => {
    const call: Call = {
      cloud: host.cloud,
      uid,
      now: () => new Date(time),
      id: generateFirestoreId,
      isDev: true,
    };
    await operation?.(call, args);
  };
  const addCampaign = async (owner: string, name: string, picture: string, ...membersIds: string[]) => {
    const campaignId = generateFirestoreId();
    const campaign = { name, avatarUrl: readSample(picture) };
    await run(owner, grouped.CAMPAIGN_CREATE, { campaignId, campaign });
    await run(owner, grouped.MEMBERS_ADD, { campaignId, membersIds });
    return campaignId;
  };
  const say = async (campaignId: string, uid: string, character: string, text: string) => {
    time += 2 * MINUTE;
    const message = { text, character };
    await run(uid, direct.sendMessage, { campaignId, messageId: generateFirestoreId(), message });
  };

  await run(me, grouped.USER_UPDATE, { name: 'Finn' });
  for (const [owner, name, picture, text] of [
    [TOMAS, 'The Salt Atlas', 'skyship', 'The wind turns at dawn. Who takes the wheel?'],
    [ADAEZE, 'Low Tide', 'sunken-crown', 'Below you, a bell rings under water.'],
    [JONAS, 'A Dragon Owes Us Money', 'dragon', 'She will pay. In teeth, if she must.'],
  ] as const) {
    await say(await addCampaign(owner, name, picture, me, MIRA), owner, CHAT_NARRATOR, text);
  }

  const road = await addCampaign(MIRA, 'The Lantern Road', 'campfire', me, JONAS, ADAEZE, TOMAS, KEIKO);
  const addCharacter = async (name: string, player: string, color: number, avatarUrl?: string) => {
    const characterId = generateFirestoreId();
    const character = { name, players: { [player]: true }, color, avatarUrl };
    await run(MIRA, grouped.CHARACTER_CREATE, { campaignId: road, characterId, character });
    return characterId;
  };
  const briar = await addCharacter('Briar', me, 3, portraits.briar);
  const elowen = await addCharacter('Elowen', JONAS, 5, portraits.elowen);
  const wick = await addCharacter('Wick', ADAEZE, 8, portraits.wick);
  await addCharacter('Moss', TOMAS, 1);
  await addCharacter('Sister Aune', KEIKO, 6);

  const ferryman = `${CHAT_NPC}The Ferryman`;
  await say(road, MIRA, CHAT_NARRATOR, 'Rain hisses on the fifth lantern. Its flame leans in.');
  await say(road, JONAS, elowen, 'I kneel and look for tracks. //1d20+4//');
  await say(road, MIRA, ferryman, 'Who carries fire on my road?');
  await say(road, me, briar, 'Only a lamp, ferryman. And one question.');
  await say(road, ADAEZE, wick, 'I smile, and keep a hand on my *old knife*. //2d6+2//');
  await say(road, MIRA, CHAT_NARRATOR, 'He laughs like wet gravel. The boat is already there.');

  const online = [MIRA, JONAS, ADAEZE, KEIKO].map(uid => [`${USERS_STATUS}/${uid}`, { o: true, lo: time }]);
  await host.cloud.realtime.update(Object.fromEntries(online) as Data);
  host.close();
  return road;
};

test('an evening, light and dark', async () => {
  await addSamples(world.dataFolder);
  const me = await createAccount(world, 'finn');
  const hours = ((EVENING - new Date().getUTCHours() + 36) % 24) - 12;
  const finn = await world.join('finn', {
    viewport: DESKTOP,
    deviceScaleFactor: 2,
    // The sign of these zones is the other way round.
    timezoneId: `Etc/GMT${hours > 0 ? '-' : '+'}${Math.abs(hours)}`,
  });
  const { page } = finn;
  const draw = (name: string) =>
    convert(page, readFileSync(`common/assets/images/tutorial/${name}.png`), 'image/jpeg');
  const portraits = {
    briar: await draw('zacharias'),
    elowen: await draw('viruva'),
    wick: await draw('rick'),
  };
  // First, as it makes a campaign of its own, which the others push down.
  await signIn(finn, 'finn');
  await page
    .getByText(/Three days of rain/)
    .first()
    .waitFor();
  const road = await play(me, portraits);

  const { row, speakAs, input } = inChat(finn);
  const isSettled = async () => {
    await row('The boat is already there').waitFor();
    await page.getByText('4 other members online').waitFor();
    await expect.poll(() => page.getByText('Loading...').count()).toBe(0);
    await expect.poll(() => page.locator('[aria-busy=true]').count()).toBe(0);
    const hasAll = () =>
      [...document.images].every(image => image.complete) &&
      [...document.fonts].every(font => font.status !== 'loading');
    await expect.poll(() => page.evaluate(hasAll)).toBe(true);
  };
  await finn.open(`/campaign/${road}`);
  await isSettled();
  await speakAs('Briar');
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme });
    // What was new has been read by then.
    await page.reload();
    await isSettled();
    await input.fill('I step aboard, and hold the lamp high.');
    const picture = await convert(page, await page.screenshot({ animations: 'disabled' }), 'image/webp');
    writeFileSync(`docs/evening-${colorScheme}.webp`, Buffer.from(picture.split(',')[1] ?? '', 'base64'));
  }
});
