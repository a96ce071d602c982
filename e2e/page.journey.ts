import { expect, test } from 'vitest';
import { PHONE, startWorld } from './harness';

const world = await startWorld();

test('the app opens at any path, also after a reload', async () => {
  const anna = await world.join('anna');
  await anna.open('/');
  await anna.page.getByRole('heading', { name: 'Zund' }).waitFor();
  await anna.open('/campaigns/some.campaign/members?tab=2');
  await anna.page.reload();
  await anna.page.getByRole('heading', { name: 'Zund' }).waitFor();
  await anna.photograph('start');
  expect(anna.errors).toEqual([]);
});

test('the sign-in needs nothing of what comes after it', async () => {
  const { context, page, open, errors } = await world.join('dora');
  await context.route('**/__common-*', route => route.abort());
  await open('/');
  await page.getByRole('button', { name: 'SIGN UP USING E-MAIL' }).click();
  await page.getByLabel('Confirm Password').fill('long enough');
  const hasIcons = () =>
    page.evaluate(() =>
      Array.from(document.fonts).some(({ family, status }) => family === 'EvaIcons' && status === 'loaded'),
    );
  await expect.poll(hasIcons).toBe(true);
  expect(errors.filter(error => !error.includes('net::ERR'))).toEqual([]);
});

test('the sign-in speaks the language of the browser, and fetches no other', async () => {
  const { page, open } = await world.join('emil', { locale: 'de-AT' });
  const fetched = new Set<string | undefined>();
  page.on('request', request => {
    const [isTexts, language] = /\/texts-(.+)-\w{32}\.js$/.exec(request.url()) ?? [];
    if (isTexts) fetched.add(language);
  });
  await open('/');
  await page.getByRole('button', { name: 'MIT E-MAIL REGISTRIEREN' }).waitFor();
  expect([...fetched]).toEqual(['de']);
});

test('a phone does not zoom out while a screen slides in from the side', async () => {
  const { open, page } = await world.join('cleo', { isMobile: true, hasTouch: true });
  await open('/');
  await page.getByRole('button', { name: 'SIGN UP USING E-MAIL' }).click();
  await page.getByRole('button', { name: 'CONTINUE' }).click();
  expect(await page.evaluate(() => document.body.clientHeight)).toBe(PHONE.height);
});

test('one user loses the network while another keeps it', async () => {
  const [anna, ben] = await Promise.all([world.join('anna'), world.join('ben', { onDisk: true })]);
  const canReachServer = (user: typeof anna) =>
    user.page.evaluate(() =>
      fetch('/favicon.ico', { cache: 'no-store' }).then(
        answer => answer.ok,
        () => false,
      ),
    );
  await Promise.all([anna.open('/'), ben.open('/')]);

  await anna.goOffline();
  expect([await canReachServer(anna), await canReachServer(ben)]).toEqual([false, true]);
  await anna.goOnline();
  expect(await canReachServer(anna)).toBe(true);
});
