import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { useClosedAfterDelay } from '../../theme/motion';
import { getMoments } from './keyframes';

afterEach(() => void vi.useRealTimers());

it('fades in place where less motion is asked for', () => {
  expect(getMoments('fadeInUp', true)).toEqual([
    { at: 0, opacity: 0 },
    { at: 1, opacity: 1 },
  ]);
  const keyframes = { 1: { scale: 2 }, 0: { scale: 1 }, 0.5: { scale: 3 } };
  expect(getMoments(keyframes, false).map(({ at, scale }) => [at, scale])).toEqual([
    [0, 1],
    [0.5, 3],
    [1, 2],
  ]);
});

it('keeps a panel for its way out, unless it opens again meanwhile', () => {
  vi.useFakeTimers();
  const { result, rerender } = renderHook(({ isOpen }) => useClosedAfterDelay(isOpen), {
    initialProps: { isOpen: false },
  });
  const seen = [result.current];
  for (const [isOpen, time] of [
    [true, 0],
    [false, 299],
    [true, 500],
    [false, 299],
    [false, 1],
  ] as const) {
    rerender({ isOpen });
    act(() => void vi.advanceTimersByTime(time));
    seen.push(result.current);
  }
  expect(seen).toEqual([true, false, false, false, false, true]);
});
