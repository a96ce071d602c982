/*
 * Hands RefCache a mocked starter instead of a real listen. Each recorded call of it keeps the two
 * callbacks, so a test sends a value through argument 2 and an error through argument 3 whenever
 * it likes. Fake timers then move the clock around the time an unused entry stays alive, and the
 * counts of `start` and `stop` tell whether a listen was shared, kept or ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryObj } from '../db/queryObj';
import { createLocalDb } from './localDb';
import { RefCache } from './refCache';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const LIFE = 1000;
type Tell = (value: unknown) => void;
const createCache = () => {
  const stop = vi.fn();
  // Each start gives back the same `stop`, so its count adds up over all entries of the cache.
  const start = vi.fn((_ref: unknown, _extra: unknown, _onValue: Tell, _onError: Tell) => stop);
  return { cache: new RefCache(start, 'test', LIFE), start, stop };
};

test('equal references share one listen and its value, which outlives the last user for a while', () => {
  const { cache, start, stop } = createCache();
  const query = () => queryObj('messages').where('a', '==', 1);
  const [one, two] = [vi.fn(), vi.fn()];
  const removeOne = cache.addListener(query(), one);
  const removeTwo = cache.addListener(query(), two);
  start.mock.calls[0]![2]('value');
  expect([one, two].map(({ mock }) => mock.calls)).toEqual([[['value']], [['value']]]);

  removeOne();
  removeTwo();
  // At 999 of 1000 ms the timer is still pending, and the new listener has to cancel it. The full
  // LIFE that passes further down would otherwise end the listen.
  vi.advanceTimersByTime(LIFE - 1);
  const removeThree = cache.addListener(query());
  expect(cache.getRefData(query())).toMatchObject({ value: 'value', loading: false });
  vi.advanceTimersByTime(LIFE);
  expect(start).toHaveBeenCalledTimes(1);
  expect(stop).not.toHaveBeenCalled();

  removeThree();
  vi.advanceTimersByTime(LIFE);
  expect(stop).toHaveBeenCalledTimes(1);
  expect(cache.getRefData(query())).toBeUndefined();
});

test('a forced removal stops the listen for everybody, unless somebody new comes in time', () => {
  const { cache, start, stop } = createCache();
  const stays = vi.fn();
  cache.addListener('a', stays);
  // Removed at once and with force: the timer starts although `stays` is still subscribed.
  cache.addListener('a')(true);
  vi.advanceTimersByTime(LIFE);
  expect(stop).toHaveBeenCalledTimes(1);
  // The starter still holds the callback of the stopped entry. It reaches nobody, because stopping
  // cleared the subscribers.
  start.mock.calls[0]![2]('late');
  expect(stays).not.toHaveBeenCalled();
});

test('who comes after a failure asks anew, and who was there keeps the listen', () => {
  const { cache, start, stop } = createCache();
  const removeOne = cache.addListener('a');
  const removeTwo = cache.addListener('a');
  start.mock.calls[0]![3]('refused');
  // One follower is left, so the failed entry is not spent yet and can still be looked up with its
  // error.
  removeOne();
  expect(cache.getRefData('a')).toMatchObject({ error: 'refused' });
  removeTwo();
  // The clock has not moved: the lookup itself stops a failed entry without followers, ahead of
  // its timer.
  expect(cache.getRefData('a')).toBeUndefined();
  expect(stop).toHaveBeenCalledTimes(1);

  cache.addListener('a');
  // Would fire the timer of the first entry if stopping had not cleared it; the second listen must
  // live on.
  vi.advanceTimersByTime(LIFE);
  expect(start).toHaveBeenCalledTimes(2);
  expect(stop).toHaveBeenCalledTimes(1);
});

test('references are told apart by path, or by comparison where they have nothing else', () => {
  const { cache, start } = createCache();
  const comparable = (id: number) => ({ id, isEqual: (other: { id: number }) => other.id === id });
  // Five references make three listens: one for path 'a', one for id 1 and one for id 2.
  for (const ref of [{ path: 'a' }, { path: 'a' }, comparable(1), comparable(1), comparable(2)])
    cache.addListener(ref);
  expect(start).toHaveBeenCalledTimes(3);
  cache.stopAll();
  // The string 'a' has the same key as `{ path: 'a' }`, so a fourth start proves that `stopAll`
  // dropped the entry.
  cache.addListener('a');
  expect(start).toHaveBeenCalledTimes(4);
});

test('a failed listen names its kind and its reference', () => {
  const { docsLocalRefCache } = createLocalDb({ name: 'failing' });
  const onError = vi.fn();
  const ref = {
    path: 'notes/n',
    toString: () => 'notes/n',
    // Fails before `onSnapshot` has even returned; the error is heard because the cache adds the
    // subscriber before it starts the listen.
    onSnapshot: (_options: object, _onValue: unknown, fail: (error: unknown) => void) =>
      fail(Object.assign(new Error('refused'), { code: 'denied' })),
  };
  docsLocalRefCache.addListener(ref, undefined, onError);
  expect(onError.mock.calls[0]![0]).toMatchObject({
    message: 'refused db listener local: notes/n',
    code: 'denied',
  });
});
