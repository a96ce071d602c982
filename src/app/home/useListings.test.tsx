/*
 * Runs the hook against a faked connection, search and return to the screen, and checks what it
 * reports after each change. The fakes share the mutable objects `cloud` and `screen`, which the
 * tests set through `open` and then steer. The count of searches is compared each time, as a
 * needless search would not show in the listings.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { LFP_BASE_FILTER } from '../../core/constants';
import { useListings } from './useListings';

/**
 * Hoisted, because `vi.mock` is moved above the imports and its factories use these objects.
 * `answers` are used up in order: an `Error` is thrown, anything else returned.
 */
const cloud = vi.hoisted(() => ({ isConnected: true, answers: [] as unknown[], searches: 0 }));
/**
 * Replaced at each render by the hook's latest callback, so calling it plays the return to the
 * screen.
 */
const screen = vi.hoisted(() => ({ comeBack: () => {} }));
vi.mock('../navigation/useReturn', () => ({
  useReturn: (onReturn: () => void) => {
    screen.comeBack = onReturn;
  },
}));
vi.mock('../../core/connectivity', () => ({ useIsConnected: () => cloud.isConnected }));
vi.mock('../../core/callables', () => ({
  callableLfpSearch: async () => {
    cloud.searches += 1;
    const answer = cloud.answers.shift();
    if (answer instanceof Error) throw answer;
    return answer;
  },
}));

const LISTINGS = [{ key: 'c1' }];
/**
 * An async `act` lets the pending promises and the state updates they cause finish.
 */
const settle = () => act(async () => undefined);
/**
 * Sets the fakes before the first render, as the hook's effect may search at once. The filter is a
 * constant and so the same object at each `rerender`.
 */
const open = (isConnected: boolean, ...answers: unknown[]) => {
  Object.assign(cloud, { isConnected, answers });
  const { result, rerender } = renderHook(() => useListings(LFP_BASE_FILTER, 'test'));
  return {
    read: () => [result.current.listings, result.current.isFailed, cloud.searches],
    retry: () => act(async () => result.current.retry?.()),
    setConnected: async (connected: boolean) => {
      cloud.isConnected = connected;
      rerender();
      await settle();
    },
  };
};
// The count outlives a test; the rest of `cloud` is set anew by `open`.
beforeEach(() => {
  cloud.searches = 0;
});

test('a search waits for the connection, and what was found outlives it', async () => {
  const { read, setConnected } = open(false, LISTINGS);
  await settle();
  expect(read()).toEqual([undefined, true, 0]);
  await setConnected(true);
  expect(read()).toEqual([LISTINGS, false, 1]);
  // Reconnecting runs the effect again, but these filters are already answered, so the count stays
  // at 1.
  await setConnected(false);
  await setConnected(true);
  expect(read()).toEqual([LISTINGS, false, 1]);
});

test('a failed search can be tried again', async () => {
  const { read, retry } = open(true, new Error('busy'), LISTINGS);
  await settle();
  expect(read()).toEqual([undefined, true, 1]);
  await retry();
  expect(read()).toEqual([LISTINGS, false, 2]);
});

test('who comes back to nothing is told of those who look by now, and what was found stays', async () => {
  const { read } = open(true, [], LISTINGS);
  await settle();
  expect(read()).toEqual([[], false, 1]);
  // The first return follows an empty answer and searches again; the second finds listings and
  // stops early, so the count stays at 2.
  for (const _ of ['new', 'kept']) {
    await act(async () => screen.comeBack());
    expect(read()).toEqual([LISTINGS, false, 2]);
  }
});
