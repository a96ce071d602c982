/*
 * Drives the two hooks through mounting, rerendering and unmounting, and watches when clean-ups
 * run and flags fall.
 */
import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { useAsyncEffect, useIsMountedRef } from './hooks';

it('cleans up with the answer that came in time', async () => {
  const cleanUps = { now: vi.fn(), soon: vi.fn(), late: vi.fn() };
  let finish = () => {};
  const flags: { current: boolean }[] = [];
  const { unmount, rerender } = renderHook(
    ({ run }) =>
      useAsyncEffect(
        isShown => {
          flags.push(isShown);
          if (run === 1) return cleanUps.now;
          if (run === 2) return Promise.resolve(cleanUps.soon);
          return new Promise(resolve => {
            finish = () => resolve(cleanUps.late);
          });
        },
        [run],
      ),
    { initialProps: { run: 1 } },
  );
  // Equal dependencies: the effect must not start again, so there is still one flag.
  rerender({ run: 1 });
  expect(flags).toHaveLength(1);
  rerender({ run: 2 });
  expect(cleanUps.now).toHaveBeenCalledOnce();
  // Lets the promise hand over its clean-up before the next run ends this one.
  await Promise.resolve();
  rerender({ run: 3 });
  expect(cleanUps.soon).toHaveBeenCalledOnce();
  unmount();
  // The answer arrives after the unmount, so its clean-up is dropped and not called.
  finish();
  await Promise.resolve();
  expect(cleanUps.late).not.toHaveBeenCalled();
  expect(flags.map(flag => flag.current)).toEqual([false, false, false]);
});

it('tells whether the component is mounted', () => {
  const { result, unmount } = renderHook(useIsMountedRef);
  expect(result.current.current).toBe(true);
  unmount();
  expect(result.current.current).toBe(false);
});
