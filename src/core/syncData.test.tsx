/*
 * Drives the shared store directly through its listeners and through the hook in rendered screens.
 * The store belongs to the module and outlives a test, so each test works on keys that the others
 * leave alone.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import {
  CHAT_FILTERS,
  clearSyncData,
  getSendersBarKey,
  getSyncData,
  ROUTE_SELECTED_CAMPAIGN as KEY,
  setSyncData,
  syncDataListener,
  syncDataListenerOnce,
  useSyncData,
} from './syncData';

it('tells listeners of every set and clear, also of a clear of an empty key', () => {
  const heard = vi.fn();
  const once = vi.fn();
  // Null counts as a value, so the immediate call reports null, while a cleared key reports
  // undefined.
  setSyncData(KEY, null);
  const remove = syncDataListener(KEY, heard, true);
  // Without the immediate flag it first hears the first clear, which also removes it.
  syncDataListenerOnce(KEY, once);
  clearSyncData(KEY);
  clearSyncData(KEY);
  setSyncData(KEY, 'x');
  remove();
  setSyncData(KEY, 'y');
  expect(heard.mock.calls).toEqual([[null], [undefined], [undefined], ['x']]);
  expect(once.mock.calls).toEqual([[undefined]]);
});

it('shows the initial value while the key is empty, and follows the key', () => {
  const { result, rerender } = renderHook(({ key }) => useSyncData(key, false), {
    initialProps: { key: getSendersBarKey('1') },
  });
  const [, set, clear] = result.current;
  expect(result.current[0]).toBe(false);
  act(() => set(true));
  // Functions are compared by identity here: both stay the same while the key does.
  expect(result.current).toEqual([true, set, clear]);
  rerender({ key: getSendersBarKey('2') });
  expect(result.current[0]).toBe(false);
  rerender({ key: getSendersBarKey('1') });
  act(clear);
  expect(result.current[0]).toBe(false);
  expect(getSyncData(getSendersBarKey('1'))).toBeUndefined();
});

it('builds a change on the initial value that another screen gave', () => {
  const list = renderHook(() => useSyncData(CHAT_FILTERS, { userStatus: 'NOT_ARCHIVED' }));
  const search = renderHook(() => useSyncData(CHAT_FILTERS));
  // This hook gave no initial value, so the function receives the one that the list's hook
  // registered.
  act(() => search.result.current[1](filters => ({ ...filters, name: 'dragon' })));
  expect(list.result.current[0]).toEqual({ userStatus: 'NOT_ARCHIVED', name: 'dragon' });
});
