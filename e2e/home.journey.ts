import { expect, test } from 'vitest';
import { addSamples } from '../server/samples';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';

const world = await startWorld();
await createAccount(world, 'anna');
await createAccount(world, 'ben');

const button = ({ page }: User, name: string | RegExp) => page.getByRole('button', { name }).first();
const press = (user: User, name: string | RegExp) => button(user, name).click();

test('where nobody looks for players the home screen leads to the tutorial', async () => {
  const anna = await world.join('anna');
  await signIn(anna, 'anna');
  await button(anna, 'START A CAMPAIGN: Start your own campaign').waitFor();
  await anna.page.getByText(/^No campaigns without mature themes are looking for players/).waitFor();
  await anna.photograph('first-steps');
  // A filter of which she knows nothing may hide those who look.
  await press(anna, 'EXPLORE MORE CAMPAIGNS');
  await anna.page.getByRole('link', { name: /^Your filters hide campaigns/ }).click();
  await anna.page.getByRole('radiogroup', { name: /^Mature/ }).waitFor();
  await anna.photograph('filters');
  await anna.open('/');
  await press(anna, 'PLAY: Zund Tutorial Campaign');
  await anna.page.waitForURL('**/campaign/tutorial-*');
  expect(anna.errors).toEqual([]);
});

test('a guide that is finished without a connection is finished on every device', async () => {
  await addSamples(world.dataFolder);
  const [phone, desk] = [await world.join('phone'), await world.join('desk', { viewport: DESKTOP })];
  await signIn(phone, 'ben');
  await signIn(desk, 'ben');
  await button(desk, /^ASK TO JOIN: /).waitFor();
  await desk.photograph('home');
  // The button of the place where one is leads back to its top.
  const greeting = desk.page.getByRole('heading', { name: /^Welcome to / });
  const isSeen = () => greeting.evaluate(element => element.getBoundingClientRect().bottom > 0);
  await button(desk, 'EXPLORE').scrollIntoViewIfNeeded();
  await expect.poll(isSeen).toBe(false);
  await press(desk, 'HOME');
  await expect.poll(isSeen).toBe(true);

  await press(phone, 'Starting in Zund');
  await phone.page.getByRole('heading', { name: 'How to Play' }).waitFor();
  await phone.goOffline();
  await press(phone, 'CONTINUE');
  await press(phone, 'CONTINUE');
  await press(phone, 'DONE');
  await button(phone, /Completed.*Starting in Zund/).waitFor();
  await phone.photograph('guides');
  // Before the browser's late words about the lost connection.
  expect(phone.errors).toEqual([]);
  await phone.goOnline();
  await button(desk, /Starting in Zund.*Completed/).waitFor();
  expect(desk.errors).toEqual([]);
});
