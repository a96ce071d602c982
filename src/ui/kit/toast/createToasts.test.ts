/*
 * Runs the toast store on fake timers, which move Date.now along with the timeouts. Round settings
 * make the sums easy: 1000 ms for a toast, 100 ms to leave, and two toasts at a time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createToasts } from './createToasts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const create = () => {
  const toasts = createToasts({ getDuration: () => 1000, leaveMs: 100, limit: 2 });
  // Toasts on their way out are still in getShown until leaveMs has passed, so they are left out
  // here.
  const getTexts = () => toasts.getShown().flatMap(({ text, isLeaving }) => (isLeaving ? [] : [text]));
  return { toasts, getTexts };
};

test('a toast leaves by itself, but not while someone points at it or it is said again', () => {
  const { toasts, getTexts } = create();
  toasts.success('Saved');
  vi.advanceTimersByTime(900);
  const action = { text: 'Open', onPress: () => undefined };
  toasts.success('Saved', { action });
  // 1800 ms have passed since the first call: the toast stands only because the second one started
  // its time anew.
  vi.advanceTimersByTime(900);
  expect(getTexts()).toEqual(['Saved']);
  const { id = 0, ...said } = toasts.getShown()[0] ?? {};
  expect(said).toMatchObject({ action, shownAt: Date.now() - 900 });
  toasts.hold(id);
  // A held toast has no timer, and saying it again must not give it one.
  toasts.success('Saved');
  vi.advanceTimersByTime(5000);
  expect(getTexts()).toEqual(['Saved']);
  toasts.release(id);
  vi.advanceTimersByTime(1000);
  expect(getTexts()).toEqual([]);
  // The pointer passes over a toast that is going away already.
  toasts.hold(id);
  toasts.release(id);
  vi.advanceTimersByTime(100);
  expect(toasts.getShown()).toEqual([]);
});

test('a toast that leads to a chat goes when the chat opens', () => {
  const { toasts, getTexts } = create();
  toasts.success('Created', { action: { text: 'Open', onPress: () => undefined, chatId: 'a' } });
  toasts.dismissOfChat('b');
  expect(getTexts()).toEqual(['Created']);
  toasts.dismissOfChat('a');
  expect(getTexts()).toEqual([]);
});

test('the oldest makes room, and a new place holds for later toasts only', () => {
  const { toasts, getTexts } = create();
  toasts.info('a');
  toasts.setCustomOptions({ position: 70 });
  toasts.error('b');
  toasts.warning('c');
  expect(getTexts()).toEqual(['b', 'c']);
  // The first is still in the list while it leaves, and keeps the position it was made with.
  expect(toasts.getShown().map(toast => toast.position)).toEqual([undefined, 70, 70]);
});

test('a success takes the error of an earlier try away, once there was time to read it', () => {
  const { toasts, getTexts } = create();
  toasts.error('Not saved');
  vi.advanceTimersByTime(300);
  toasts.success('Saved');
  expect(getTexts()).toEqual(['Not saved', 'Saved']);
  // Half of 1000 ms counts as time to read; 300 had passed, so 200 were left.
  vi.advanceTimersByTime(200);
  expect(getTexts()).toEqual(['Saved']);

  toasts.error('Not sent');
  toasts.hold(toasts.getShown().at(-1)?.id ?? 0);
  vi.advanceTimersByTime(600);
  // The held error has no timer to shorten, so this success passes it over.
  toasts.success('Copied');
  vi.advanceTimersByTime(600);
  expect(getTexts()).toEqual(['Not sent', 'Copied']);
});
