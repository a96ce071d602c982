import { beforeEach, expect, test } from 'vitest';
import { DESKTOP, startWorld } from './harness';

const world = await startWorld();
const anna = await world.join('anna');
const { page } = anna;

const getField = (name: string) => page.getByRole('combobox', { name, exact: true });
/** What a pointer meets: the input itself lets presses through. */
const getTouchable = (name: string) => page.locator('[role=presentation]').filter({ has: getField(name) });
const getOption = (name: string) => page.getByRole('option', { name, exact: true });
const options = page.getByRole('option');
const search = page.getByRole('textbox', { name: 'Search...' });
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const readValues = async () => JSON.parse((await page.getByTestId('values').textContent()) ?? '') as object;
const hasFocus = (name: string) => getField(name).evaluate(field => field === document.activeElement);

/** Back on the form, with the list gone for good. */
const returns = () => expect.poll(() => search.count()).toBe(0);
const openList = async (name: string) => {
  await getTouchable(name).click();
  await options.first().waitFor();
};
const choose = async (name: string, option: string) => {
  await openList(name);
  await getOption(option).click();
  await returns();
};

beforeEach(async () => {
  await anna.open('/gallery/listSelector');
  await press('Fields with lists');
  await getField('Game system').waitFor();
});

test('one of five hundred is found, chosen, kept and taken back', async () => {
  // Two quick presses open one list.
  await getTouchable('Game system').dblclick();
  await options.first().waitFor();
  expect(await options.count()).toBeLessThan(100);
  await search.fill('RAVEN 1000');
  await page.getByText('Nothing goes by this name').waitFor();
  await search.fill('');
  await options.nth(1).press('R');
  await page.keyboard.type('AVEN 1');
  await expect.poll(() => options.count()).toBe(10);
  await anna.photograph('search');
  await getOption('Raven 109').dblclick();
  await returns();
  await expect.poll(() => getField('Game system').inputValue()).toBe('Raven 109');
  expect(await readValues()).toMatchObject({ system: 's109' });

  await openList('Game system');
  await press('Back');
  await returns();
  expect(await readValues()).toMatchObject({ system: 's109' });

  // The form forgets the value, and the same one is chosen again.
  await press('Reset');
  await expect.poll(() => getField('Game system').inputValue()).toBe('');
  await choose('Game system', 'Dungeon 001');
  await press('Reset');
  await choose('Game system', 'Dungeon 001');
  expect(await readValues()).toMatchObject({ system: 's1' });

  await openList('Game system');
  await press('CLEAR SELECTION');
  await returns();
  expect(await readValues()).toMatchObject({ system: null });
  expect(await getField('Game system').inputValue()).toBe('');
  expect(anna.errors).toEqual([]);
});

test('several are chosen up to the limit, in the order of the choice', async () => {
  await openList('Several');
  await page.getByText('No items selected').waitFor();
  for (const name of ['Dungeon 031', 'Dungeon 001', 'Dungeon 021']) await getOption(name).click();
  await expect.poll(() => getOption('Dungeon 041').getAttribute('aria-disabled')).toBe('true');
  const chips = page.getByRole('button', { name: /^Remove / });
  expect(await chips.allTextContents()).toEqual(
    ['Dungeon 021', 'Dungeon 001', 'Dungeon 031'].map(title => expect.stringContaining(title)),
  );
  await anna.photograph('several');

  // A chip stays while the search hides its row.
  await search.fill('storm');
  await getOption('Storm 010').waitFor();
  await press('Remove Dungeon 001');
  await search.fill('storm 010');
  // The second one finds it ticked, and takes nothing back.
  await search.press('Enter');
  await getOption('Storm 010').and(page.locator(':focus')).press('Enter');
  await press('CONFIRM SELECTION');
  await returns();
  expect(await readValues()).toMatchObject({ several: ['s31', 's21', 's10'] });
  expect(await getField('Several').inputValue()).toBe('Dungeon 031, Dungeon 021, Storm 010');

  await page.setViewportSize(DESKTOP);
  await openList('Several');
  await anna.photograph('several-wide');
  await press('CLEAR SELECTION');
  await returns();
  expect(await readValues()).toMatchObject({ several: [] });
  expect(anna.errors).toEqual([]);
});

test('the keyboard passes through a field, opens its list, chooses and comes back', async () => {
  const name = page.getByRole('textbox', { name: 'Name' });
  await name.focus();
  for (const _ of ['Game system', 'Several']) await page.keyboard.press('Tab');
  expect(await hasFocus('Several')).toBe(true);
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  await page.locator('[role=listbox]:focus').waitFor();
  for (const key of ['ArrowDown', 'ArrowDown', 'Space']) await page.keyboard.press(key);
  await returns();
  // The second row cannot be chosen.
  expect(await readValues()).toMatchObject({ system: 's21' });
  await expect.poll(() => hasFocus('Game system')).toBe(true);

  // The key that has just chosen would count as pressed twice.
  await page.keyboard.press('Enter');
  await options.first().waitFor();
  // The last of all, and not of those drawn so far.
  await page.locator('[role=listbox]:focus').press('End');
  await getOption('Storm 500').and(page.locator(':focus')).waitFor();
  await page.keyboard.press('Escape');
  await returns();
  expect(await readValues()).toMatchObject({ system: 's21' });
  await expect.poll(() => hasFocus('Game system')).toBe(true);

  // From the search to what it has found, also before the typing rests; the only one is taken.
  await page.keyboard.press('Space');
  await search.focus();
  await page.keyboard.type('raven 1');
  await page.keyboard.press('ArrowDown');
  await getOption('Raven 109').and(page.locator(':focus')).waitFor();
  await page.keyboard.type('09');
  await page.keyboard.press('Enter');
  await returns();
  expect(await readValues()).toMatchObject({ system: 's109' });

  // What is typed on the closed field is searched for, from its first letter on.
  await expect.poll(() => hasFocus('Game system')).toBe(true);
  await page.keyboard.type('raven 119');
  await getOption('Raven 119').waitFor();
  expect(await search.inputValue()).toBe('raven 119');
  await expect.poll(() => options.count()).toBe(1);
  await search.press('Enter');
  await returns();
  expect(await readValues()).toMatchObject({ system: 's119' });

  // The return key of the field before leads on into the list; a refused form shows what is wrong first.
  await name.press('Enter');
  await options.first().waitFor();
  await press('CLEAR SELECTION');
  await returns();
  await press('SAVE');
  await expect.poll(() => hasFocus('Game system')).toBe(true);
  await page.getByRole('alert').filter({ visible: true }).waitFor();
  await anna.photograph('refused');
  expect(await search.count()).toBe(0);
  expect(anna.errors).toEqual([]);
});

test('options that are loaded and searched elsewhere say when that fails', async () => {
  await expect.poll(() => getField('Loaded').inputValue()).toBe('Harbour 003');
  await openList('Loaded');
  await search.fill('fail');
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  await anna.photograph('failed');
  await search.fill('Moon 006');
  await getOption('Moon 006').click();
  await returns();
  await expect.poll(() => getField('Loaded').inputValue()).toBe('Moon 006');

  // Typed and left before it was reported.
  await openList('Loaded');
  await search.fill('Moon');
  await press('Back');
  await returns();
  await getTouchable('Only by search').click();
  await page.getByText('No Info Found!').waitFor();
  expect(await search.evaluate(input => input === document.activeElement)).toBe(true);
  await page.keyboard.type('legend 005');
  await getOption('Legend 005').waitFor();
  expect(anna.errors).toEqual([]);
});

test('a control of its own gets the choice, and none of an earlier visit', async () => {
  const control = page.getByRole('button', { name: /^Own control/ });
  await control.click();
  await getOption('Dungeon 001').click();
  await expect.poll(() => control.textContent()).toBe('Own control: s1');
  await returns();
  await page.keyboard.press('Escape');
  await press('Fields with lists');
  await expect.poll(() => control.textContent()).toBe('Own control: none');
  expect(anna.errors).toEqual([]);
});
