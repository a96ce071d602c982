import { expect, test } from 'vitest';
import { DESKTOP, startWorld } from './harness';

const world = await startWorld();

test('a form of ten fields keeps what is typed while its record arrives, and says what is wrong', async () => {
  const anna = await world.join('anna');
  await anna.open('/gallery/forms');
  const { page } = anna;
  const getField = (name: string) => page.getByLabel(name, { exact: true }).first();
  const getErrors = () => page.getByRole('alert').filter({ visible: true });
  const readValue = (name: string) => getField(name).inputValue();

  // One letter after the other, across the moment at which the stored record comes.
  await getField('Name').pressSequentially('Typed while it loads', { delay: 100 });
  await expect.poll(() => readValue('Town')).toBe('Ulm');
  expect(await readValue('Name')).toBe('Typed while it loads');

  const before = await getErrors().count();
  await page.getByRole('button', { name: 'SAVE' }).click();
  await expect.poll(() => getErrors().count()).toBe(before + 3);
  const email = getField('E-mail');
  await expect.poll(() => email.evaluate(field => field === document.activeElement)).toBe(true);
  await anna.photograph('errors');

  await email.fill('anna@example.org');
  await email.press('Enter');
  await expect
    .poll(() => getField('Password').evaluate(field => field === document.activeElement))
    .toBe(true);
  await page.getByRole('combobox', { name: 'Dice' }).click();
  await page.getByRole('option', { name: 'Six-sided dice' }).click();
  await page.getByRole('radio', { name: 'Role playing' }).first().press('ArrowDown');
  await page.getByRole('slider', { name: 'Seats', exact: true }).press('ArrowRight');
  await page.getByRole('switch', { name: 'Open for new players' }).click();

  const about = getField('About');
  const getHeight = async () => (await about.boundingBox())?.height ?? 0;
  const height = await getHeight();
  await about.fill('One\nTwo\nThree\nFour');
  await expect.poll(getHeight).toBeGreaterThan(height + 40);

  // Sent from the keyboard, straight out of the field.
  await getField('Password').fill('secret');
  await getField('Password').press('Enter');
  expect(JSON.parse((await page.getByTestId('sent').textContent()) ?? '')).toEqual({
    name: 'Typed while it loads',
    town: 'Ulm',
    about: 'One\nTwo\nThree\nFour',
    seats: 5,
    email: 'anna@example.org',
    password: 'secret',
    system: 'd6',
    kind: 'chat',
    open: true,
  });
  await page.setViewportSize(DESKTOP);
  await anna.photograph('sent');
  expect(anna.errors).toEqual([]);
});
