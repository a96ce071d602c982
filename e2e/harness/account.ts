import * as accounts from '../../server/journey/account';
import type { User } from './user';
import type { World } from './world';

const PASSWORD = 'long enough'; // what a person of the journeys signs up with

export const getMailLink = ({ url }: World, to: string) => accounts.getMailLink(url, to);
export const followMailLink = ({ url }: World, to: string) => accounts.followMailLink(url, to);
/** An account that has done all steps of the sign-up, with its own name as user name. Answers its id. */
export const createAccount = ({ url }: World, name: string) => accounts.createAccount(url, name);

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
