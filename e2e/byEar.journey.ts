import axe from 'axe-core';
import { expect, test } from 'vitest';
import { addSamples } from '../server/samples';
import { DESKTOP, PHONE, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { inChat } from './harness/chat';

const world = await startWorld();
const anna = await world.join('anna');
const { page } = anna;

const RULES: axe.RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  // It takes the initials in a portrait for words that its name would lack.
  rules: { 'label-content-name-mismatch': { enabled: false } },
};

const findFaults = async () => {
  await page.evaluate(axe.source);
  return page.evaluate(async rules => {
    const { axe } = globalThis as unknown as { axe: typeof import('axe-core') };
    const { violations } = await axe.run(document, rules);
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
  }, RULES);
};

/** What fades in is pale for a moment. */
const isSound = async (what: string) => {
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme });
    await expect.poll(findFaults, { message: `${what}, ${colorScheme}`, timeout: 15_000 }).toEqual([]);
  }
};

test('the main screens keep the rules of accessible pages, in both themes', async () => {
  const id = await createAccount(world, 'anna');
  await addSamples(world.dataFolder);
  await anna.open('/');
  await page.getByRole('button', { name: 'LOGIN' }).waitFor();
  await isSound('sign-in');
  await signIn(anna, 'anna');

  const campaign = `campaignId=tutorial-${id}`;
  const screens = {
    '/welcome': 'For Starters',
    '/discover': 'First Steps',
    '/settings': 'ACCOUNT SETTINGS',
    '/settings?screen=USER_EDIT_PROFILE': 'Edit Profile',
    '/campaignCreate': 'Name',
    '/diceSpecification': 'Dice Specification',
    [`/character?${campaign}&characterId=tutorial-main`]: 'ATTRIBUTES',
    [`/campaignSettings?${campaign}`]: 'MAIN SETTINGS',
    [`/campaignSettings?${campaign}&screen=CAMPAIGN_LFP_SETTINGS`]: 'Campaign Type',
    [`/campaignSheetTemplate?${campaign}`]: 'ATTRIBUTES',
    [`/campaign/tutorial-${id}`]: 'Three days of rain',
  };
  for (const [path, text] of Object.entries(screens)) {
    await anna.open(path);
    await page.getByText(text).last().waitFor();
    await isSound(path);
  }

  const { press } = inChat(anna);
  const layers = { 'Roll dice': 'd20', Menu: 'SETTINGS', Campaign: 'MACROS' };
  for (const [opener, inside] of Object.entries(layers)) {
    await press(opener);
    await page.getByRole('button', { name: inside }).last().waitFor();
    await isSound(opener);
    await page.keyboard.press('Escape');
  }
  await page.getByRole('button', { name: /^Choose who speaks/ }).click();
  await isSound('voices');
  await press('Viruva');
  await page.setViewportSize(DESKTOP);
  await isSound('a large window');
  await page.setViewportSize(PHONE);
  expect(anna.errors).toEqual([]);
});
