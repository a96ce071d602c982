import { expect, test, vi } from 'vitest';
import { checkIsByKeys, checkWrites } from './keys';

vi.mock('../../core/env', async load => ({ ...(await load<object>()), isWeb: false }));

test("a phone's elements, which do not know of selectors, can take the focus by keys", () => {
  class PhoneElement {
    nodeType = 1;
  }
  vi.stubGlobal('Element', PhoneElement);
  expect(checkIsByKeys({ target: new PhoneElement() })).toBe(true);
  vi.unstubAllGlobals();
});

test.each([
  ['a', [], true],
  ['Enter', [], false],
  ['v', ['ctrlKey'], false],
  ['f', ['altKey'], false],
  // A British "#" on a Mac, a Spanish one on Windows, and a Polish letter.
  ['#', ['altKey'], true],
  ['#', ['altKey', 'ctrlKey', 'AltGraph'], true],
  ['ł', ['AltGraph'], true],
])('the key %s with %j writes a sign: %s', (key, held, isWritten) => {
  const modifiers = Object.fromEntries(held.map(name => [name, true]));
  const event = { key, ...modifiers, getModifierState: (name: string) => held.includes(name) };
  expect(checkWrites(event as unknown as KeyboardEvent)).toBe(isWritten);
});
