import { readFileSync } from 'node:fs';
import { test } from 'vitest';
import { DESKTOP, PHONE, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, withHost } from './harness/campaign';

const world = await startWorld();
const go = ({ page }: User, ...args: unknown[]) =>
  page.evaluate(given => (globalThis as any).zundNavigation.current.navigate(...given), args);
const back = async ({ page }: User) => {
  await page.evaluate(() => (globalThis as any).zundNavigation.current.goBack());
  await page.waitForTimeout(400);
};

test('pictures', { timeout: 300_000 }, async () => {
  const ids: string[] = [];
  for (const name of ['jonas', 'ben', 'ilka', 'joss']) ids.push(await createAccount(world, name));
  const [jonas = '', ben = ''] = ids;
  const campaignId = await createCampaign(world, 'The Sunken Crown', jonas, ben);
  const plain = await createCampaign(world, 'Letters from Karn', ben, jonas);
  const picture = `data:image/jpeg;base64,${readFileSync('common/assets/welcome/background.jpg').toString('base64')}`;
  await withHost(world, async ({ cloud }) => {
    await cloud.transaction(async t => {
      t.update(`campaigns/${campaignId}`, {
        description:
          'Beneath the lake at Harrow lies a city that never learned it had drowned. Its bells still ring for supper. Bring a light, a rope and somebody you would go back for. We play slowly, one post a day, with a map that only the GM has seen whole.',
        pinned: 'Friday, 20:00. We start at the drowned gate; Ben brings the old map.',
        avatarUrl: picture.length < 900000 ? picture : null,
        macros: {
          a: { name: 'Death Save', value: '*Between here and the far shore:* //d20//' },
          b: { name: 'Initiative', value: '//d20 + 4// and I am already moving.' },
          c: {
            name: 'Water Rises',
            value:
              'The water climbs //d6// more steps. Whoever still holds a light may act first, everybody else rolls for their grip on the rail.',
          },
        },
        _savedAt: new Date(Date.now() + 1000),
      });
    });
  });
  await withHost(world, async ({ cloud }) => {
    const { direct } = await import('../server/operations/index');
    for (const [i, other] of ids.slice(1).entries()) {
      await direct.sendMessage?.(
        { cloud, uid: other, now: () => new Date(), id: () => `i${i}x${Date.now()}`, isDev: true },
        { campaignId: [jonas, other].sort().join(','), messageId: `m${i}`, message: { text: 'Hi' } },
      );
    }
  });
  for (const [place, viewport] of [
    ['phone', PHONE],
    ['wide', DESKTOP],
  ] as const) {
    for (const colorScheme of ['light', 'dark'] as const) {
      if (process.env.ONLY && !`${place}-${colorScheme}`.includes(process.env.ONLY)) continue;
      if (false) break;
      const anna = await world.join(`${place}-${colorScheme}`, { viewport, colorScheme });
      await signIn(anna, 'jonas');
      const { page } = anna;
      await page.waitForTimeout(1500);
      await go(anna, 'MIDDLE_STACK', {
        screen: 'CHAT_DRAWER',
        params: {
          type: 0,
          id: campaignId,
          screen: 'CHAT_STACK',
          params: { screen: 'CHAT', params: { type: 0, id: campaignId } },
        },
      });
      const shoot = async (title: string) => {
        await page.waitForTimeout(900);
        await anna.photograph(title);
      };
      const settings = (screen: string, params: object) =>
        go(anna, 'CAMPAIGN_SETTINGS_STACK', { screen, params: { campaignId, ...params } });
      await settings('CAMPAIGN_SETTINGS', {});
      await shoot('settings');
      await page.mouse.move(viewport.width - 100, 500);
      await page.mouse.wheel(0, 2000);
      await shoot('settings-end');
      await go(anna, 'CAMPAIGN_EDIT_INFO', { campaignId });
      await shoot('edit');
      await back(anna);
      await back(anna);
      await settings('CAMPAIGN_MACROS', {});
      await shoot('macros');
      await page.getByText('Initiative').first().click();
      await shoot('macro');
      await page.getByLabel('Expression/Formula').click({ force: true });
      await shoot('value');
      const testButton = page.getByRole('button', { name: 'TEST' });
      await testButton.click();
      await shoot('value-tested');
      await back(anna);
      await back(anna);
      await back(anna);
      for (const screen of ['CAMPAIGN_PINNED_MESSAGE_EDIT', 'CAMPAIGN_INVITE_LINK', 'CAMPAIGN_ADD_MEMBERS']) {
        await go(anna, 'ROOT_MODAL_STACK', { screen, params: { campaignId } });
        await shoot(screen);
        if (screen === 'CAMPAIGN_INVITE_LINK') {
          await page.getByRole('button', { name: /GENERATE|NEW LINK/ }).click();
          await page.waitForTimeout(800);
          await shoot('invite-link');
        }
        if (screen === 'CAMPAIGN_ADD_MEMBERS') {
          await page.getByText('ilka').first().click();
          await shoot('add-selected');
          await page.getByText('ilka').first().click();
          await page.getByLabel('Search...').fill('lanternwright');
          await shoot('add-search');
        }
        await back(anna);
      }
      await go(anna, 'CAMPAIGN_CREATE_STACK');
      await shoot('create');
      await page.getByLabel('Copy Settings From Campaign').click({ force: true });
      await shoot('copyfrom');
      await back(anna);
      await back(anna);
      await go(anna, 'INVITE_BY_LINK_ACCEPT', { inviteCode: 'nothing' });
      await shoot('accept-dead');
      console.log(place, colorScheme, anna.errors);
      await anna.context.close();
    }
  }
  console.log(plain);
});
