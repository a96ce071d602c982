/*
 * Drives the loading hook on fake timers to pin its delay of one second in both directions: the
 * flag rises once a load has lasted 1000 ms, and falls 1000 ms after the last open load has ended.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { registerLoading, useIsLoadingData } from '../loadingRegistry';

afterEach(() => vi.useRealTimers());

test('loading shows only when it lasts, and its end as late', () => {
  vi.useFakeTimers();
  const pass = (milliseconds: number) =>
    act(() => {
      vi.advanceTimersByTime(milliseconds);
    });
  const { result } = renderHook(() => useIsLoadingData());
  registerLoading('short')();
  pass(999);
  expect(result.current).toBe(false);

  const ends = [registerLoading('a'), registerLoading()];
  pass(999);
  expect(result.current).toBe(false);
  pass(1);
  expect(result.current).toBe(true);
  // One of two open loads ends; the other keeps the flag up, however long it takes.
  ends[0]?.();
  pass(5000);
  expect(result.current).toBe(true);
  ends[1]?.();
  pass(999);
  expect(result.current).toBe(true);
  pass(1);
  expect(result.current).toBe(false);
});
