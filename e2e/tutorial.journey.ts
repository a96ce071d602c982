import { expect, test } from 'vitest';
import { startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { inChat } from './harness/chat';

const world = await startWorld();

test('a new player finishes the tutorial by doing what it says', async () => {
  const id = await createAccount(world, 'anna');
  const anna = await world.join('anna');
  const { page, photograph, errors } = anna;
  const { row, write, press, speakAs, input } = inChat(anna);
  await signIn(anna, 'anna');
  await anna.open(`/campaign/tutorial-${id}`);

  await page.getByText('choose Viruva and say something').waitFor();
  await photograph('welcome');
  await write('Good evening!');
  await row('nobody in the tavern heard a word').waitFor();
  await speakAs('Viruva');
  await write('A room, and whatever is in that pot.');
  await row('This would be a good moment to be convincing').waitFor();
  // Who comes back has read what was said, and does not wait for the 12 seconds that a reader gets.
  await page.reload();
  await row('A room, and').waitFor();
  const roll = page.getByText('Roll a die to persuade him!');
  await roll.waitFor({ timeout: 8_000 });
  // After a wrong answer it stands there still, and is not read out anew.
  const before = await roll.elementHandle();
  await write('Please!');
  await row('The dice are getting impatient').waitFor();
  expect(await before?.isVisible()).toBe(true);

  await press('Roll dice');
  await press('d20');
  await page.getByRole('button', { name: 'Roll dice' }).last().click();
  // By a key: the answer to her roll moves the message from under the mouse.
  await row('A room, and')
    .getByRole('button', { name: /^Viruva \d/ })
    .press('Enter');
  await page.getByText('ATTRIBUTES').waitFor();
  await photograph('strength');
  // The next hint comes below the sheet, where nobody hears it.
  const hint = page.getByText('look for her strength');
  await hint.waitFor();
  const told = page.locator('body > [aria-live]').filter({ has: hint });
  expect(await told.count()).toBe(0);
  await page.goBack();
  await told.waitFor({ state: 'attached' });
  await row('Are you strong enough for this?').waitFor();
  await photograph('sheet');
  await press('NEXT');
  await expect.poll(() => input.evaluate(field => field === document.activeElement)).toBe(true);

  await row('You could be faster').waitFor();
  await press('Insert a roll');
  await page.keyboard.type('d20 + :str-mod:');
  await input.press('Escape');
  await input.press('Enter');
  await row('And take a goat').waitFor();
  await press('FINISH');
  await page.getByText('That was the tutorial').waitFor({ state: 'detached' });
  await page.getByText('You are ready to play!').waitFor();
  await photograph('finished');
  await press('Close');
  // From here on she tells the story.
  await speakAs('GM');
  await write('The gryphon wakes.');
  await row('The gryphon wakes.').getByText('GM').waitFor();
  await anna.open('/');
  await page.getByRole('button', { name: 'PLAY ON: Zund Tutorial Campaign' }).waitFor();
  expect(errors).toEqual([]);
});
