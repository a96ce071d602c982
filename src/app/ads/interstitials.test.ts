/*
 * Runs the interstitials on a fake clock with an advertisement that merely records its calls.
 * `open` builds a separate world for each test, and `tell` plays the events that the library would
 * send. The tests follow when one is loaded, and that the waiting screen opens once, whatever ends
 * the advertisement.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createInterstitials } from './interstitials';
import type { InterstitialEvent } from './kit';
import { readPeriod } from './showInterstitialAd';

const PERIOD = 60_000;
/**
 * Must equal the polling interval in `interstitials.ts`, since the tests count its ticks.
 */
const POLL = 15_000;

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

const open = (lastShow = 0) => {
  let report: (event: InterstitialEvent, error?: unknown) => void = () => undefined;
  const ad = {
    load: vi.fn(),
    show: vi.fn(async () => undefined),
    listen: (listener: typeof report) => {
      report = listener;
      return () => undefined;
    },
  };
  const state = { lastShow, hidden: false };
  // `Date.now` is picked up here, after `beforeEach` has put in the fake clock, so that the time
  // moves together with the timers.
  const interstitials = createInterstitials({
    now: Date.now,
    getLastShow: () => state.lastShow,
    setLastShow: time => {
      state.lastShow = time;
    },
    setStatusBarHidden: hidden => {
      state.hidden = hidden;
    },
  });
  const stop = interstitials.start(ad, PERIOD);
  const next = vi.fn();
  return {
    ad,
    state,
    next,
    stop,
    show: interstitials.show,
    tell: (event: InterstitialEvent) => report(event),
  };
};

test('one is loaded when a period has passed, and the next a period after it has ended', () => {
  const { ad, state, next, show, tell } = open();
  vi.advanceTimersByTime(PERIOD - POLL);
  expect(ad.load).not.toHaveBeenCalled();
  // This reaches 105 seconds. The poll at 60 seconds loads, and those at 75, 90 and 105 do nothing
  // because the load is still under way.
  vi.advanceTimersByTime(PERIOD);
  expect(ad.load).toHaveBeenCalledOnce();

  show(next);
  expect(next).toHaveBeenCalledOnce(); // nobody waits for a load
  tell('loaded');
  show(next);
  expect([ad.show.mock.calls.length, next.mock.calls.length, state.hidden]).toEqual([1, 1, true]);
  // It is offered once.
  const other = vi.fn();
  // The first `show` has used up the offer, so this screen opens at once.
  show(other);
  expect([ad.show.mock.calls.length, other.mock.calls.length]).toEqual([1, 1]);

  // A click opens the advertiser's page, and the advertisement closes later.
  tell('opened');
  // The click ends the show and runs the waiting `next`, its second call. When `closed` follows,
  // nothing is pending any more, so the count stays at two.
  tell('clicked');
  tell('closed');
  expect([next.mock.calls.length, state]).toEqual([2, { lastShow: Date.now(), hidden: false }]);
  // The last one ended at 105 seconds. The poll at 150 finds 45 seconds passed and waits; the one
  // at 165 finds exactly 60 and loads.
  vi.advanceTimersByTime(PERIOD - POLL);
  expect(ad.load).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(POLL);
  expect(ad.load).toHaveBeenCalledTimes(2);
});

test.each([
  [
    'it cannot be shown',
    async ({ ad, show, next }: ReturnType<typeof open>) => {
      ad.show.mockRejectedValueOnce(new Error('no activity'));
      show(next);
      // The refusal is handled in a promise callback, which gets its turn here before the checks.
      await vi.advanceTimersByTimeAsync(0);
    },
  ],
  [
    'it fails while it shows',
    ({ show, next, tell }: ReturnType<typeof open>) => {
      show(next);
      tell('error');
    },
  ],
  [
    'its user logs out',
    ({ show, next, stop }: ReturnType<typeof open>) => {
      show(next);
      stop();
    },
  ],
])('the screen opens also when %s', async (_, act: (world: ReturnType<typeof open>) => unknown) => {
  const world = open();
  vi.advanceTimersByTime(PERIOD);
  world.tell('loaded');
  await act(world);
  expect(world.next).toHaveBeenCalledOnce();
  expect(world.state).toEqual({ lastShow: Date.now(), hidden: false });
  // Whatever ended the advertisement has also withdrawn the offer, so `next` now runs directly.
  world.show(world.next);
  expect(world.next).toHaveBeenCalledTimes(2);
});

// A negative frequency gives no period, zero gives ten minutes, and 90 seconds become 90,000
// milliseconds.
test.each([
  [-1, undefined],
  [0, 600_000],
  [90, 90_000],
])('a frequency of %d seconds', (seconds, period) => expect(readPeriod(seconds)).toBe(period));
