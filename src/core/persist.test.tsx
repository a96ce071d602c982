/*
 * Checks how `persist.ts` spaces its tries, caps a wait and shares one load between callers. Fake
 * timers move the clock by hand, so that waits of seconds or a day cost no real time.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { keepLoaded, persist, tryLater } from './persist';
import { DAY, SECOND } from './time';

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The mock records a call before running it, so `failTimes(1)` throws on call 1 and answers on
 * call 2.
 */
const failTimes = (times: number) => {
  const load = vi.fn(async () => {
    if (load.mock.calls.length <= times) throw new Error('lost');
    return 'here';
  });
  return load;
};

test('what failed is asked for again after longer and longer waits, and at once with the next network', async () => {
  vi.useFakeTimers();
  const load = failTimes(4);
  const found = persist(load);
  await vi.advanceTimersByTimeAsync(SECOND - 1);
  expect(load).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(load).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(2 * SECOND);
  expect(load).toHaveBeenCalledTimes(3);

  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  // The 4-second wait runs out in here, but its timer starts nothing while offline. Call 4 comes
  // with the `online` event, fails too, and leaves a wait of 8 seconds.
  await vi.advanceTimersByTimeAsync(100 * SECOND);
  expect(load).toHaveBeenCalledTimes(3);
  isOnline.mockReturnValue(true);
  window.dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(0);
  expect(load).toHaveBeenCalledTimes(4);
  await vi.advanceTimersByTimeAsync(8 * SECOND);
  expect(await found).toBe('here');
});

test('what was vain for weeks rests ever longer, and does not begin to hammer', async () => {
  vi.useFakeTimers();
  const run = vi.fn();
  // 2 ** 50 seconds would overflow a timer and fire at once; the cap makes it about 24.8 days.
  const stop = tryLater(run, 50, Infinity);
  await vi.advanceTimersByTimeAsync(DAY);
  expect(run).not.toHaveBeenCalled();
  stop();
});

test('an answer is kept, a failure is not', async () => {
  const load = failTimes(1);
  const get = keepLoaded(load);
  await expect(Promise.all([get(), get()])).rejects.toThrow('lost');
  expect(await Promise.all([get(), get()])).toEqual(['here', 'here']);
  // One load per pair: callers at the same time share it, even when it fails.
  expect(load).toHaveBeenCalledTimes(2);
});
