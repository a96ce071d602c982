/*
 * Checks in a real browser what the app gives to people who listen to it or enlarge it: accessible
 * markup, spoken announcements, named dialogs and room to read at high zoom. One world, two
 * accounts and one page of anna's serve the whole run. The first test signs her in and the later
 * ones go on from there, so they depend on its having run. Messages and campaigns from others are
 * made through the harness, while anna's page is watched for what it tells.
 */
import axe from 'axe-core';
import { expect, test } from 'vitest';
import { addSamples } from '../server/samples';
import { DESKTOP, PHONE, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { callAs, createCampaign, createCampaigns, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';

const world = await startWorld();
const id = await createAccount(world, 'anna');
const benId = await createAccount(world, 'ben');
const anna = await world.join('anna');
const { page } = anna;

const RULES: axe.RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  // It takes the initials in a portrait for words that its name would lack.
  rules: { 'label-content-name-mismatch': { enabled: false } },
};

const findFaults = async () => {
  // The axe script is put in before the check, as a page loaded since the last one has lost it.
  // The function below runs inside the browser, where the import at the top doesn't exist, so it
  // takes axe from the page's globals and gets the rules as an argument.
  await page.evaluate(axe.source);
  return page.evaluate(async rules => {
    const { axe } = globalThis as unknown as { axe: typeof import('axe-core') };
    const { violations } = await axe.run(document, rules);
    // One string for an element at fault, with the rule's id before its markup. A rule broken by
    // two elements gives two strings, and the failed comparison with an empty list prints them.
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
  }, RULES);
};

/** What fades in is pale for a moment. */
const isSound = async (what: string) => {
  for (const colorScheme of ['light', 'dark'] as const) {
    // The page stays in the dark theme after the loop, and the next call begins with the light one
    // again.
    await page.emulateMedia({ colorScheme });
    await expect.poll(findFaults, { message: `${what}, ${colorScheme}` }).toEqual([]);
  }
  // An icon is a letter of its font, which nobody can read out.
  expect(await page.locator('body').ariaSnapshot(), what).not.toMatch(/\p{Co}/u);
};

test('the main screens keep the rules of accessible pages, in both themes', async () => {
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
    '/settings?screen=WHATS_NEW': "What's New",
    '/campaignCreate': 'Name',
    '/diceSpecification': 'Dice Specification',
    [`/character?${campaign}&characterId=tutorial-main`]: 'ATTRIBUTES',
    [`/character?${campaign}&characterId=tutorial-main&screen=CHARACTER&screen=CHARACTER_EDIT`]: 'anna',
    [`/campaignSettings?${campaign}`]: 'MAIN SETTINGS',
    [`/campaignSettings?${campaign}&screen=CAMPAIGN_LFP_SETTINGS`]: 'Campaign Type',
    [`/campaignSheetTemplate?${campaign}`]: 'ATTRIBUTES',
    [`/campaign/tutorial-${id}`]: 'Three days of rain',
  };
  for (const [path, text] of Object.entries(screens)) {
    await anna.open(path);
    // Without this wait a page that is still empty could pass the check. The last match is taken
    // because a text may stand in the page more than once.
    await page.getByText(text).last().waitFor();
    await isSound(path);
  }

  const { press } = inChat(anna);
  // The key is the button that opens a layer, the value a button to be found inside it.
  const layers = { 'Roll dice': 'd20', Menu: 'SETTINGS', Campaign: 'MACROS' };
  for (const [opener, inside] of Object.entries(layers)) {
    await press(opener);
    await page.getByRole('button', { name: inside }).last().waitFor();
    await isSound(opener);
    // The layer has to go before the next opener can be pressed.
    await page.keyboard.press('Escape');
  }
  await page.getByRole('button', { name: /^Choose who speaks/ }).click();
  await isSound('voices');
  await press('Viruva');
  await page.setViewportSize(DESKTOP);
  await isSound('a large window');
  // The page is shared with the tests below, so it gets its small size back.
  await page.setViewportSize(PHONE);
  expect(anna.errors).toEqual([]);
});

test('what is written elsewhere is told once, and nothing of a muted chat', async () => {
  // The ids come in the order of the names: Attic is open, Cellar is loud, Kitchen is muted.
  const [open = '', loud = '', muted = ''] = await createCampaigns(
    world,
    ['Attic', 'Cellar', 'Kitchen'],
    id,
    benId,
  );
  await callAs(world, id, 'USER_CAMPAIGN_MUTE', { campaignId: muted, mutedHours: 1 });
  await anna.open(`/campaign/${open}`);
  await page.getByRole('textbox', { name: 'Message', exact: true }).waitFor();
  const write = (campaignId: string, ...texts: string[]) =>
    writeMessages(world, campaignId, { from: benId, to: [id, benId], texts });
  await write(muted, 'Hush.');
  // Two texts in one call, to be told as one sentence with the number 2.
  await write(loud, 'Rats!', 'So many!');
  await page.getByText('Cellar: 2 new messages!').waitFor({ state: 'attached' });

  // In the open chat the last ones are read, with a word on how many came while it was offline.
  await write(open, 'Hello?');
  const aloud = page.locator('[aria-live="polite"]');
  // Only when this one has been read does the page go offline. Otherwise it could count among the
  // missed ones, and the number would be 5 and not 4.
  await aloud.getByText('Hello?').waitFor({ state: 'attached' });
  await anna.goOffline();
  await write(open, 'One.', 'Two.', 'Three.', 'Four.');
  await anna.goOnline();
  await aloud.getByText('4 new messages!', { exact: true }).waitFor({ state: 'attached' });
  await aloud.getByText('Four.').waitFor({ state: 'attached' });
});

test('a panel is named by its title, and holds the buttons beside that', async () => {
  const campaignId = await createCampaign(world, 'Porch', id);
  const panels = {
    '/pinned': 'Pinned Message',
    '/addMembers': 'Add Members',
    '/diceSpecification': 'Dice Specification',
    '/namedCharacterSettings': 'Named Characters',
    '/campaignSettings': 'Campaign Settings',
  };
  for (const [path, name] of Object.entries(panels)) {
    await anna.open(`${path}?campaignId=${campaignId}`);
    // Heading and button are looked for inside the dialog of that name, so a title that stands
    // elsewhere in the page doesn't count.
    const panel = page.getByRole('dialog', { name });
    await panel.getByRole('heading', { name }).waitFor();
    await panel.getByRole('button', { name: 'Close' }).waitFor();
  }
});

test('who finds a member by their name hears that they are chosen', async () => {
  const campaignId = await createCampaign(world, 'Roof', id);
  await anna.open(`/contact/${benId}`);
  await page.getByText('No messages yet').waitFor({ state: 'attached' });
  await anna.open(`/addMembers?campaignId=${campaignId}`);
  await page.getByRole('checkbox', { name: 'ben' }).waitFor();
  const search = page.getByRole('textbox', { name: 'Search...', exact: true });
  await search.fill('ben');
  await search.press('Enter');
  await page.locator('[aria-live]').getByText('"ben" selected.').waitFor({ state: 'attached' });
});

test('enlarged four times, a chat is still there to read and to write', async () => {
  const campaignId = await createCampaign(world, 'Attic', id);
  await writeMessages(world, campaignId, { from: id, to: [id], texts: ['A knock.'] });
  const height = 200; // of a laptop's window
  // A window 1280 pixels wide, enlarged four times, has room for 1280 / 4 = 320.
  await page.setViewportSize({ width: 320, height });
  await anna.open(`/campaign/${campaignId}`);
  const { row, input, write } = inChat(anna);
  await row('A knock.').waitFor();
  // Gives the height of the message log that lies inside the window. With the log at y = 30 and
  // 400 high, that is min(200, 430) - 30 = 170. A log without a box gives 0, so the poll below
  // goes on.
  const getRoom = async () => {
    const { y = 0, height: whole = 0 } = (await page.getByRole('log').boundingBox()) ?? {};
    return Math.min(height, y + whole) - Math.max(0, y);
  };
  await expect.poll(getRoom).toBeGreaterThan(150);
  await write('Who is there?');
  const { y = 0 } = (await input.boundingBox()) ?? {};
  // A field without a box has y = 0 and fails too.
  expect(y > 0 && y < height).toBe(true);
  await row('Who is there?').waitFor();
});
