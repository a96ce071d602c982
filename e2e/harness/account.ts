import * as accounts from '../../server/journey/account';
import { getField } from './field';
import type { User } from './user';
import type { World } from './world';

const PASSWORD = 'long enough'; // what a person of the journeys signs up with

export const getMailLink = ({ url }: World, to: string) => accounts.getMailLink(url, to);
export const followMailLink = ({ url }: World, to: string) => accounts.followMailLink(url, to);
/** An account that has done all steps of the sign-up, with its own name as user name. Answers its id. */
export const createAccount = ({ url }: World, name: string) => accounts.createAccount(url, name);

/** Fills in the form that stands there, but for the last key. */
export const fillSignIn = async ({ page }: Pick<User, 'page'>, name: string) => {
  await getField(page, 'E-mail').fill(`${name}@example.org`);
  await getField(page, 'Password').fill(PASSWORD);
};

export const writeSignIn = async (user: User, name: string) => {
  await user.open('/');
  await fillSignIn(user, name);
};

/** Ends when the home screen shows, and the tutorial waits for an answer: no news of it moves the chats from then on. */
export const signIn = async (user: User, name: string) => {
  await writeSignIn(user, name);
  await user.page.keyboard.press('Enter');
  await user.page.waitForURL('**/welcome');
  await user.page.getByText('What do you say?').first().waitFor({ state: 'attached' });
};

/** Without a reload of the page, as the browser's forward button would lead there. */
export const signOut = async ({ page }: User) => {
  await page.evaluate(() => {
    history.pushState(null, '', '/logout');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).waitFor();
};

/** The page that opens once for every new account; those of `createAccount` have seen it. */
export const closeNews = async ({ page }: User) => {
  await page.getByRole('heading', { name: "What's New" }).waitFor({ timeout: 90_000 });
  await page.getByRole('button', { name: 'Close' }).last().click();
};
