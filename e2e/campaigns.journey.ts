/*
 * Plays the life of a campaign through the screens: it is made on a phone, joined by a link, then
 * copied, left, joined again and deleted before the eyes of several devices. The tests build on
 * each other, as the second and the third need "The Sunken Crown" and its macro from the first. A
 * device is a browser of its own, and one account may be signed in on several. At the end of a
 * test the errors its devices collected must be none.
 */
import { expect, test } from 'vitest';
import { DESKTOP, startWorld, type User } from './harness';
import { closeNews, createAccount, signIn } from './harness/account';
import { getField } from './harness/field';

const world = await startWorld();
// There is no cleo among them, as her sign-up is part of the second test.
for (const name of ['anna', 'ben']) await createAccount(world, name);

/**
 * Device and account are two things: ben is signed in on "ben", "tablet" and "fresh" in the last
 * test.
 */
const join = async (device: string, account: string, options = {}) => {
  const user = await world.join(device, options);
  await signIn(user, account);
  return user;
};
/**
 * A string must be the whole name of the button; with a pattern, Playwright ignores "exact". The
 * first match is taken, since a click on several would throw.
 */
const button = ({ page }: User, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first();
const press = (user: User, name: string | RegExp) => button(user, name).click();
const fill = ({ page }: User, label: string, text: string) => getField(page, label).fill(text);
const sees = ({ page }: User, text: string | RegExp) => page.getByText(text).first().waitFor();
const read = ({ page }: User, text: RegExp) => page.getByText(text).first().textContent();
/** A field that opens a list or an editor: its label does the same. */
const open = ({ page }: User, label: string) => page.getByText(label).last().click();

/** Of the campaign: the main menu has a button of the same name. */
const openSettings = ({ page }: User) =>
  page.getByRole('complementary').getByRole('button', { name: 'SETTINGS' }).click();

/** A field may take the focus on a card that still slides in: what nobody can scroll back must not move to meet it. */
const noteMoves = ({ page }: User) =>
  page.evaluate(() => {
    // Leaves a mark on the body that stays until the test counts it. It is set when the document
    // itself scrolls, or an element whose overflow is hidden.
    const note = ({ target }: Event) => {
      if (target === document || getComputedStyle(target as Element).overflow === 'hidden')
        document.body.setAttribute('data-moved', '');
    };
    // Scroll events of elements don't bubble, so the window hears of them only while they are
    // captured.
    addEventListener('scroll', note, true);
  });

/**
 * Takes the first mail to this address and the first link in its text, up to the next white space.
 */
const getVerificationLink = async (to: string) => {
  const mails = (await (await fetch(`${world.url}/outbox.json`)).json()) as { to: string; text: string }[];
  return /http\S+/.exec(mails.find(mail => mail.to === to)?.text ?? '')?.[0] ?? '';
};

test('a game master prepares a campaign with macros on a phone', async () => {
  const anna = await join('phone', 'anna');
  await press(anna, /^Menu/);
  // The listener lives in the loaded page, so a full load between here and the count below would
  // lose it along with its mark.
  await noteMoves(anna);
  await press(anna, 'START A CAMPAIGN');
  await fill(anna, 'Name', 'The Sunken Crown');
  await fill(anna, 'Description', 'Beneath the lake lies a city.');
  await press(anna, 'SAVE');
  await anna.page.getByText('OPEN', { exact: true }).click();
  await sees(anna, 'This is where your story will be told');
  // Leaves out "Campaign Settings", which begins with the same word.
  await press(anna, /^Campaign(?! Settings)/);
  await press(anna, 'MACROS');

  await press(anna, /^New: PUBLIC/);
  await fill(anna, 'Name', 'Water Rises');
  // By now the new card has come and one of its fields has had the focus, which is when something
  // could have moved.
  expect(await anna.page.locator('[data-moved]').count()).toBe(0);
  await open(anna, 'Expression/Formula');
  // The formula is opened by // but not closed, and the hint has to say how it is written.
  await fill(anna, 'Formula', 'The water climbs //3d1');
  await press(anna, 'TEST');
  await anna.page.locator('[aria-live]').getByText('double-slashes // … //').waitFor();
  await anna.photograph('macroUnclosed');
  // Closed now, but :depth: has no value, so the result must say both that it is invalid and why.
  await fill(anna, 'Formula', 'The water climbs //3d1 + :depth://');
  await press(anna, 'TEST');
  const result = anna.page.locator('[aria-live]').filter({ hasText: /The water climbs.*Invalid/ });
  await result.getByText(':depth: has no value').waitFor();
  // Three dice with one side give 1 + 1 + 1 = 3, so nothing depends on chance.
  await fill(anna, 'Formula', 'The water climbs //3d1// steps');
  await anna.page.getByText('double-slashes // to use').waitFor();
  await press(anna, 'TEST');
  await sees(anna, 'steps');
  await anna.photograph('macro');
  await press(anna, 'CONFIRM');
  await press(anna, 'SAVE');
  // The name "Water Rises" has become the word by which a message calls the macro.
  await sees(anna, '#water-rises#');
  expect(anna.errors).toEqual([]);
});

test('who is invited by a link joins after the whole sign-up, whichever window it ends in', async () => {
  const anna = await join('owner', 'anna', { viewport: DESKTOP });
  await press(anna, /The Sunken Crown/);
  await anna.page.getByRole('tab', { name: 'MEMBERS (1)' }).click();
  await press(anna, 'INVITE');
  await press(anna, 'GENERATE A LINK');
  const link = new URL((await read(anna, /inviteByLink/)) ?? '');

  const cleo = await world.join('cleo');
  // Only the path is used, and cleo has no account yet. The invitation has to outlast her sign-up
  // and the reload in the middle of it.
  await cleo.open(link.pathname);
  await sees(cleo, /^You are invited/);
  await press(cleo, 'SIGN UP USING E-MAIL');
  // Sign-in has fields labelled E-mail and Password as well, so this button tells that the sign-up
  // form has come.
  await button(cleo, 'CONTINUE').waitFor();
  await fill(cleo, 'E-mail', 'cleo@example.org');
  await fill(cleo, 'Password', 'secret1');
  await fill(cleo, 'Confirm Password', 'secret1');
  await press(cleo, 'CONTINUE');
  await fill(cleo, 'Nickname', 'cleo');
  await fill(cleo, 'Username', 'cleo');
  await cleo.page.getByRole('checkbox').click();
  await press(cleo, 'CONFIRM');
  await button(cleo, 'I VERIFIED MY E-MAIL').waitFor();
  await cleo.page.reload();
  await button(cleo, 'I VERIFIED MY E-MAIL').waitFor();

  // Another browser, as mail apps have one of their own: it knows neither the user nor the invitation.
  const mail = await world.join('mail');
  // This browser has never opened the invitation's link. What it shows after the sign-in must have
  // reached it through the mail or the account.
  await mail.page.goto(await getVerificationLink('cleo@example.org'));
  await mail.page.getByRole('link', { name: 'Go on in the app' }).click();
  await fill(mail, 'E-mail', 'cleo@example.org');
  await fill(mail, 'Password', 'secret1');
  await mail.page.keyboard.press('Enter');
  await sees(mail, 'The Sunken Crown');
  await button(mail, 'ACCEPT INVITE').waitFor();
  await sees(mail, 'anna');
  // The button in its header belongs to it too.
  await mail.page.getByRole('dialog').getByRole('button', { name: 'Close' }).waitFor();
  await mail.photograph('invitation');
  // Left without an answer, it comes again.
  await mail.open('/');
  await button(mail, 'ACCEPT INVITE').waitFor();

  // Accepted in the first window, while the one from the mail still shows the invitation.
  await press(cleo, 'ACCEPT INVITE');
  await press(cleo, /^Menu/);
  await button(cleo, /The Sunken Crown/).waitFor();
  await sees(anna, /cleo JOINED/);

  // Who opens the link once more is a member, and finds the way in.
  await cleo.open(link.pathname);
  await press(cleo, 'OPEN CAMPAIGN');
  await cleo.page.waitForURL('**/campaign/*');

  // The news of a new account has waited, and opens at the next start.
  await mail.page.getByRole('button', { name: 'Close' }).last().click();
  await button(mail, 'ACCEPT INVITE').waitFor({ state: 'detached' });
  await mail.open('/');
  await closeNews(mail);
  expect([...anna.errors, ...cleo.errors, ...mail.errors]).toEqual([]);
});

test('what happens to a campaign reaches all members, and a device that was away', async () => {
  const anna = await join('gm', 'anna', { viewport: DESKTOP });
  const ben = await join('ben', 'ben', { viewport: DESKTOP });
  // A second device of ben's, which will miss most of what happens.
  const tablet = await join('tablet', 'ben', { viewport: DESKTOP });

  await press(anna, 'START A CAMPAIGN');
  await fill(anna, 'Name', 'Second Tide');
  await open(anna, 'Copy Settings From Campaign');
  // What could be looked at in each option is passed by.
  await anna.page.getByRole('listbox').press('ArrowDown');
  await anna.page.getByRole('option').first().press('Tab');
  // Both conditions must hold for one element: Tab has to lead from the option straight to this
  // button.
  await anna.page.getByRole('button', { name: 'CLEAR SELECTION' }).and(anna.page.locator(':focus')).waitFor();
  await anna.page.getByRole('option', { name: /The Sunken Crown/ }).click();
  await press(anna, 'SAVE');
  await press(anna, /Second Tide/);
  await press(anna, 'MACROS');
  // The macro was made in the first test, so it can have come only with the copied settings.
  await sees(anna, '#water-rises#');
  await anna.page.keyboard.press('Escape');

  // Used twice, the second time after ben has left. It expects anna to be the sole member at the
  // start, and ends when the tab counts two.
  const add = async () => {
    await press(anna, 'ADD');
    await fill(anna, 'Search...', 'ben');
    await anna.page.keyboard.press('Enter');
    await sees(anna, 'SELECTED USERS (1/9)');
    // The button that opened this dialog has the same name, so the last one is meant.
    await anna.page.getByRole('button', { name: 'ADD', exact: true }).last().click();
    await anna.page.getByRole('tab', { name: 'MEMBERS (2)' }).waitFor();
  };
  await anna.page.getByRole('tab', { name: 'MEMBERS (1)' }).click();
  await add();
  for (const device of [ben, tablet]) await press(device, /Second Tide/);
  // It has opened the campaign while that was alive, and now misses the pinned message, the
  // leaving, the return and the deletion.
  await tablet.goOffline();

  await press(anna, 'PINNED MESSAGE');
  await fill(anna, 'Pinned Message', 'Friday at eight');
  await press(anna, 'SAVE');
  await anna.page.locator('[aria-live]').getByText('Campaign updated').waitFor({ state: 'attached' });
  await sees(ben, 'Friday at eight');

  await openSettings(ben);
  await press(ben, 'Leave this campaign');
  await press(ben, 'Leave');
  await sees(ben, 'Campaign content is read-only');
  // The count must be back at 1 before ben is added again, or the wait for 2 at the end of "add"
  // could be met by the old number.
  await anna.page.getByRole('tab', { name: 'MEMBERS (1)' }).waitFor();
  await add();
  // The button is the sign that ben's open page has become a member's again, without a reload.
  await button(ben, 'MACROS').waitFor();

  await openSettings(anna);
  await press(anna, 'Delete this campaign');
  await sees(anna, '"Second Tide" will end for all players.');
  await anna.photograph('delete');
  await press(anna, 'Delete');
  await tablet.goOnline();
  // Signs in after the deletion, so it learns of the campaign's end from the server alone, while
  // the tablet has to correct what it knew.
  const fresh = await join('fresh', 'ben', { viewport: DESKTOP });
  await press(fresh, /Second Tide/);
  for (const device of [anna, ben, tablet, fresh]) await sees(device, 'Campaign content is read-only');
  expect([anna, ben, tablet, fresh].flatMap(({ errors }) => errors)).toEqual([]);
});
