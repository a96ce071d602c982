import { expect, test, vi } from 'vitest';
import { checkIsByKeys } from './keys';

vi.mock('../../core/env', async load => ({ ...(await load<object>()), isWeb: false }));

test("a phone's elements, which do not know of selectors, can take the focus by keys", () => {
  class PhoneElement {
    nodeType = 1;
  }
  vi.stubGlobal('Element', PhoneElement);
  expect(checkIsByKeys({ target: new PhoneElement() })).toBe(true);
  vi.unstubAllGlobals();
});
