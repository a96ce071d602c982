import { expect, test } from 'vitest';
import { openHostData } from '../server/hostData';
import { DESKTOP, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign } from './harness/campaign';

const world = await startWorld();

test('look', async () => {
  const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
  const campaignId = await createCampaign(world, 'Attic', ...ids);
  const host = openHostData(world.dataFolder);
  await host.cloud.transaction(async t => {
    const names = ['Brannoch Tull', 'Sister Ilse', 'Orla of the Lee', 'Vesper', 'The Drowned Warden'];
    t.update(`campaigns/${campaignId}`, {
      characters: Object.fromEntries(
        names.map((name, i) => [`c${i}`, { name, color: i, players: i < 2 ? { [ids[0]]: true } : {} }]),
      ),
      macros: { m: { name: 'Death Save', value: '//d20//' } },
    });
  });
  host.close();
  const anna = await world.join('anna', { onDisk: true });
  const { page } = anna;
  await signIn(anna, 'anna');
  await anna.open(`/gallery/tmpInput?c=${campaignId}`);
  const input = page.getByLabel('Message', { exact: true });
  await input.fill('Hello *there* don\'t //d20 + 3// it "rolls"');
  await input.press('Enter');
  await input.fill("Second don't");
  await input.press('Enter');
  await page.waitForTimeout(1500);
  await page.getByLabel('Choose who speaks').click();
  await page.waitForTimeout(700);
  await anna.photograph('senders');
  await page.getByLabel('GM', { exact: true }).last().click();
  await page.waitForTimeout(700);
  await anna.photograph('gm');
  await page.getByLabel('Choose who speaks').click();
  await page.getByLabel('Named Characters', { exact: true }).click();
  await page.waitForTimeout(900);
  await anna.photograph('npcs');
  await input.press('Escape');
  await page.waitForTimeout(500);
  await input.press('ArrowUp');
  await expect.poll(() => input.inputValue()).toBe("Second don't");
  await page.waitForTimeout(500);
  await anna.photograph('editing');
  await page.setViewportSize(DESKTOP);
  await page.goto(`${page.url()}&theme=dark`);
  await input.waitFor();
  await page.getByLabel('Choose who speaks').click();
  await page.waitForTimeout(900);
  await anna.photograph('wide-dark');
  await page.goto(`${world.url}/namedCharacter?campaignId=${campaignId}`);
  await page.getByLabel('Name').fill('Old Tom');
  await anna.photograph('npc-new');
  await page.keyboard.press('Enter');
  await page.waitForTimeout(1500);
  await anna.photograph('npc-after');
  await page.goto(`${world.url}/namedCharacterSettings?campaignId=${campaignId}`);
  await page.waitForTimeout(1500);
  await anna.photograph('npc-settings');
  console.log(anna.errors);
});
