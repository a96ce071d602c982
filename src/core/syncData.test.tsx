import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import {
  clearSyncData,
  getSyncData,
  setSyncData,
  syncDataListener,
  syncDataListenerOnce,
  useSyncData,
} from './syncData';

it('tells listeners of every set and clear, also of a clear of an empty key', () => {
  const heard = vi.fn();
  const once = vi.fn();
  setSyncData('k1', null);
  const remove = syncDataListener('k1', heard, true);
  syncDataListenerOnce('k1', once);
  clearSyncData('k1');
  clearSyncData('k1');
  setSyncData('k1', 'x');
  remove();
  setSyncData('k1', 'y');
  expect(heard.mock.calls).toEqual([[null], [undefined], [undefined], ['x']]);
  expect(once.mock.calls).toEqual([[undefined]]);
});

it('shows the initial value while the key is empty, and follows the key', () => {
  const { result, rerender } = renderHook(({ key }) => useSyncData(key, false), {
    initialProps: { key: 'chat.1' },
  });
  const [, set, clear] = result.current;
  expect(result.current[0]).toBe(false);
  act(() => set(true));
  expect(result.current).toEqual([true, set, clear]);
  rerender({ key: 'chat.2' });
  expect(result.current[0]).toBe(false);
  rerender({ key: 'chat.1' });
  act(clear);
  expect(result.current[0]).toBe(false);
  expect(getSyncData('chat.1')).toBeUndefined();
});

it('builds a change on the initial value that another screen gave', () => {
  const list = renderHook(() => useSyncData<Record<string, string>>('filters', { status: 'NOT_ARCHIVED' }));
  const search = renderHook(() => useSyncData<Record<string, string>>('filters'));
  act(() => search.result.current[1](filters => ({ ...filters, name: 'dragon' })));
  expect(list.result.current[0]).toEqual({ status: 'NOT_ARCHIVED', name: 'dragon' });
});
