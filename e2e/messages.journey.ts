import { expect, test } from 'vitest';
import { direct } from '../server/operations/index';
import { generateFirestoreId } from '../src/core/ids';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, withHost } from './harness/campaign';

const world = await startWorld();

const DOT =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

const write = async ({ page }: User, text: string) => {
  const input = page.getByRole('textbox', { name: 'Message' });
  // A dialog holds the keys until it is gone.
  await input.click({ trial: true });
  await input.fill(text);
  await input.press('Enter');
};

test('what was written can be changed, taken back and sent again', async () => {
  const [annaId, benId] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
  const campaignId = await createCampaign(world, 'The Sunken Crown', annaId, benId);
  const [anna, ben] = await Promise.all([world.join('anna'), world.join('ben', { viewport: DESKTOP })]);
  for (const [user, name] of [
    [anna, 'anna'],
    [ben, 'ben'],
  ] as const) {
    await signIn(user, name);
    await user.open(`/campaign/${campaignId}`);
  }
  const { page } = ben;
  const read = (text: string) => anna.page.getByText(text, { exact: true }).last().waitFor();
  /** By the keyboard alone. */
  const choose = async (entry: string) => {
    await page.getByRole('button', { name: 'Message Actions' }).last().press('Enter');
    await page.getByRole('menuitem', { name: entry }).press('Enter');
  };

  await write(ben, 'The gate opns.');
  await read('The gate opns.');
  const input = page.getByRole('textbox', { name: 'Message' });
  const holds = (text: string) => expect.poll(() => input.inputValue()).toBe(text);
  await input.fill('Half an answer');
  await choose('Edit Message');
  await holds('The gate opns.');
  await input.press('Escape');
  await holds('Half an answer');
  await choose('Edit Message');
  await holds('The gate opns.');
  // The draft outlives the page too.
  await page.reload();
  await holds('The gate opns.');
  await write(ben, 'The gate opens.');
  await read('The gate opens.');
  await holds('Half an answer');
  await input.fill('');
  await choose('Delete Message');
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await read('This message was deleted');

  world.server.test.operations.sendMessage = { refuse: { code: 'permission-denied', message: 'zund/no' } };
  await write(ben, 'We go in.');
  const failure = page.getByRole('button', { name: 'Error sending message' });
  await failure.waitFor();
  delete world.server.test.operations.sendMessage;
  await ben.photograph('failed');
  await failure.click();
  await page.getByText('Resend Message').click();
  await read('We go in.');
  await failure.waitFor({ state: 'detached' });
  expect(ben.errors.filter(error => !error.includes('403'))).toEqual([]);

  await withHost(world, async ({ cloud }) => {
    const message = { media: `data:image/png;base64,${DOT}`, mediaType: 0 };
    await direct.sendMessage?.(
      { cloud, uid: benId, now: () => new Date(), id: generateFirestoreId, isDev: true },
      { campaignId, messageId: generateFirestoreId(), message },
    );
  });
  await anna.page.getByRole('listitem').getByRole('button', { name: 'Picture', exact: true }).click();
  const viewer = anna.page.getByRole('dialog', { name: 'Picture' });
  await viewer.getByText('ben').waitFor();
  await anna.photograph('viewer');
  await anna.page.keyboard.press('Escape');
  await viewer.waitFor({ state: 'detached' });
  await anna.photograph('chat');
  expect(anna.errors).toEqual([]);
});
