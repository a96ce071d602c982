import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getSyncTimestamp } from './clock';
import { startCountdown } from './countdown';

const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const count = (milliseconds: number) => {
  const ticks: number[] = [];
  const onEnded = vi.fn();
  const stop = startCountdown(new Date(getSyncTimestamp().getTime() + milliseconds), {
    onTick: timeLeft => ticks.push(timeLeft),
    onEnded,
  });
  return { ticks, onEnded, stop };
};

it('ticks by the minute, and by the second in the last two', () => {
  const { ticks, onEnded } = count(4 * MINUTE);
  vi.advanceTimersByTime(2 * MINUTE);
  expect(ticks).toEqual([4 * MINUTE, 3 * MINUTE, 2 * MINUTE]);
  vi.advanceTimersByTime(1000);
  expect(ticks.at(-1)).toBe(2 * MINUTE - 1000);
  expect(onEnded).not.toHaveBeenCalled();
  vi.advanceTimersByTime(10 * MINUTE);
  expect(ticks.at(-1)).toBe(0);
  expect(onEnded).toHaveBeenCalledOnce();
  expect(vi.getTimerCount()).toBe(0);
});

it.each([0, -5000])('ends at once when the end lies %d ms ahead', ahead => {
  const { ticks, onEnded } = count(ahead);
  vi.advanceTimersByTime(MINUTE);
  expect(ticks).toEqual([0]);
  expect(onEnded).toHaveBeenCalledOnce();
});

it('can be stopped', () => {
  const { ticks, stop } = count(5000);
  stop();
  vi.advanceTimersByTime(MINUTE);
  expect(ticks).toEqual([5000]);
});
