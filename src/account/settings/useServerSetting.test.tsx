/*
 * Takes the hook through a refused save, an accepted one and two changes of the stored value, and
 * checks after each step which value is shown.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useServerSetting } from './useServerSetting';

test('a choice shows at once, goes back when it is refused, and gives way to what another device chooses later', async () => {
  const save = vi.fn<(value: boolean) => Promise<unknown>>(async () => undefined);
  const { result, rerender } = renderHook(({ stored }) => useServerSetting(stored, save, 'test'), {
    initialProps: { stored: false },
  });
  const choose = (value: boolean) => act(() => result.current[1](value));
  const getShown = () => result.current[0];

  // This refuses one call; the next falls back to the resolving mock, so the same choice then
  // succeeds.
  save.mockRejectedValueOnce(new Error('refused'));
  await choose(true);
  expect(getShown()).toBe(false);

  await choose(true);
  expect(getShown()).toBe(true);
  rerender({ stored: true });
  expect(getShown()).toBe(true);
  rerender({ stored: false });
  expect(getShown()).toBe(false);
});
