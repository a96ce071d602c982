import { expect, test } from 'vitest';
import { startWorld, type User } from './harness';
import { closeNews, followMailLink } from './harness/account';
import { inChat } from './harness/chat';
import { getField } from './harness/field';

const world = await startWorld();

/**
 * Loses each file, and each call of a server, at its first use. Answers those that have not been asked for again; of fonts
 * the page itself can tell, as a text that is gone needs none.
 */
const loseAllOnce = async ({ context }: User) => {
  const isBack = new Map<string, boolean>();
  const lose = (name: string) => {
    const isFirst = !isBack.has(name);
    isBack.set(name, !isFirst);
    return isFirst;
  };
  await context.route(/^http:\/\/localhost/, async route => {
    const request = route.request();
    if (request.resourceType() === 'document') return route.continue();
    const { origin, pathname } = new URL(request.url());
    // The functions share one address.
    const [, type = ''] = /"_groupedType":"(\w+)"/.exec(request.postData() ?? '') ?? [];
    return lose(`${request.method()} ${origin}${pathname} ${type}`) ? route.abort() : route.continue();
  });
  await context.routeWebSocket(/./, async socket => {
    if (lose(`SOCKET ${new URL(socket.url()).host}`)) await socket.close();
    else socket.connectToServer();
  });
  const isMissing = (name: string) => !isBack.get(name) && !name.includes('.ttf');
  return () => [...isBack.keys()].filter(isMissing);
};

test('each file and each call is lost once, and the app works all the same', async () => {
  const anna = await world.join('anna');
  const { page } = anna;
  const getLost = await loseAllOnce(anna);
  const getMissing = async () => [
    ...getLost(),
    ...(await page.evaluate(() =>
      [...document.fonts].filter(({ status }) => status === 'error').map(({ family }) => family),
    )),
  ];
  const seeAll = () => expect.poll(getMissing).toEqual([]);
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const fill = (name: string, text: string) => getField(page, name).fill(text);
  /** What people ask for is not repeated by itself: they are told, and press again. */
  const insist = async (name: string, isDone: () => Promise<boolean>) => {
    const press = async () => {
      if (await isDone()) return true;
      // It is busy, or has just led on.
      const nothing = () => undefined;
      await button(name).click({ timeout: 1000 }).catch(nothing);
      return isDone();
    };
    await expect.poll(press).toBe(true);
  };

  await anna.open('/');
  await button('SIGN UP USING E-MAIL').waitFor();
  await seeAll();
  await button('SIGN UP USING E-MAIL').click();
  await button('CONTINUE').waitFor();
  await fill('E-mail', 'anna@example.org');
  await fill('Password', 'secret1');
  await fill('Confirm Password', 'secret1');
  await insist('CONTINUE', () => getField(page, 'Nickname').isVisible());
  await fill('Nickname', 'Anna');
  await fill('Username', 'anna');
  await page.getByRole('checkbox').click();
  await insist('CONFIRM', () => button('I VERIFIED MY E-MAIL').isVisible());
  await followMailLink(world, 'anna@example.org');
  await page.getByRole('heading', { name: "What's New" }).waitFor();
  // The page may stand before its picture is asked for, and once it is closed nobody asks again.
  const hasPicture = () =>
    page.evaluate(() =>
      [...document.images].some(({ src, naturalWidth }) => src.includes('news/welcome') && naturalWidth > 0),
    );
  await expect.poll(hasPicture).toBe(true);
  await seeAll();
  await closeNews(anna);

  await button('PLAY: Zund Tutorial Campaign').waitFor();
  await seeAll();
  await anna.photograph('home');
  await button(/^Menu/).click();
  await button(/new messages! Zund Tutorial Campaign/).click();
  const { write, isSent } = inChat(anna);
  await write('Good evening!');
  await isSent('Good evening!');
  await seeAll();
  await anna.photograph('chat');
  await anna.open('/settings');
  await button('Edit Profile').waitFor();
  await seeAll();
  await anna.photograph('settings');
  const isExpected = (error: string) => /net::ERR_|status of 400|Could not reach/.test(error);
  expect(anna.errors.filter(error => !isExpected(error))).toEqual([]);
});
