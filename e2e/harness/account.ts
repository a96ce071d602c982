import { expect } from 'vitest';
import { createPerson } from '../../server/journey/person';
import type { User } from './user';
import type { World } from './world';

const PASSWORD = 'long enough'; // what a person of the journeys signs up with

/** The link in the newest mail to somebody. */
export const getMailLink = async ({ url }: World, to: string) => {
  const mails = (await (await fetch(`${url}/outbox.json`)).json()) as { to: string; text: string }[];
  return /http\S+/.exec(mails.find(mail => mail.to === to)?.text ?? '')?.[0] ?? '';
};

export const followMailLink = async (world: World, to: string) => {
  expect((await fetch(await getMailLink(world, to))).status).toBe(200);
};

/** An account that has done all steps of the sign-up, with its own name as user name. Answers its id. */
export const createAccount = async (world: World, name: string) => {
  const person = await createPerson(world.url);
  const email = `${name}@example.org`;
  const uid = await person.signUp(email);
  await person.call('USER_INITIAL_SETUP', {
    name,
    username: name,
    terms: true,
    version: '1.0.0',
    locale: 'en',
  });
  await person.askForVerification();
  await followMailLink(world, email);
  await person.call('USER_CHECK_EMAIL_VERIFICATION');
  // Else the news page opens over the first screen.
  await person.writeNode(`usersPrivate/${uid}/lastWhatsNew2Ed`, '999.0.0');
  await person.leave();
  return uid;
};

/** Fills in the app's own form, but for the last key. */
export const writeSignIn = async ({ page, open }: User, name: string) => {
  await open('/');
  await page.getByLabel('E-mail').fill(`${name}@example.org`);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
};

/** Ends when the home screen shows. */
export const signIn = async (user: User, name: string) => {
  await writeSignIn(user, name);
  await user.page.keyboard.press('Enter');
  await user.page.waitForURL('**/welcome');
};

/** The page that opens once for every new account; those of `createAccount` have seen it. */
export const closeNews = async ({ page }: User) => {
  await page.getByRole('heading', { name: "What's New" }).waitFor({ timeout: 90_000 });
  await page.getByRole('button', { name: 'Close' }).last().click();
};
