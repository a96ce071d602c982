/*
 * Checks the queue alone, without React: each test makes its own queue and plays the modals by
 * calling their reports by hand. The openings only log their names, so `opened` shows who got the
 * turn, and in which order.
 */
import { expect, test } from 'vitest';
import { createModalQueue } from './modalQueue';

const createLog = () => {
  const queue = createModalQueue();
  const opened: string[] = [];
  const ask = (name: string, opens = true) =>
    queue.addToModalQueue(() => {
      opened.push(name);
      return opens;
    });
  return { ...queue, opened, ask };
};

test('opens at once when free, then one at a time and in order', () => {
  const { ask, opened, onModalOpened, onModalClosed, getIsModalVisible } = createLog();
  ask('a');
  expect(opened).toEqual(['a']);
  // Its modal is not drawn yet, and still nothing may overtake it.
  ask('b');
  onModalOpened();
  ask('c');
  expect(opened).toEqual(['a']);
  onModalClosed();
  expect(opened).toEqual(['a', 'b']);
  onModalOpened();
  onModalClosed();
  expect(opened).toEqual(['a', 'b', 'c']);
  onModalClosed();
  expect(getIsModalVisible()).toBe(false);
});

test('an opening that opens nothing passes the turn on', () => {
  const { ask, opened, onModalClosed, getIsModalVisible } = createLog();
  ask('nothing', false);
  expect(getIsModalVisible()).toBe(false);
  ask('a');
  ask('cancelled', false);
  ask('cancelled too', false);
  ask('b');
  ask('c');
  // One close runs three openings: both cancelled ones answer false, b keeps the turn, and c goes
  // on waiting.
  onModalClosed();
  expect(opened).toEqual(['nothing', 'a', 'cancelled', 'cancelled too', 'b']);
});

test('a request taken back before its modal is drawn frees the queue, later ones do not', () => {
  const { ask, opened, onModalOpened, onModalWithdrawn } = createLog();
  ask('a');
  ask('b');
  ask('c');
  // The turn is given to a but nothing is drawn, so it passes to b. The second withdrawal comes
  // while b is showing and changes nothing.
  onModalWithdrawn();
  onModalOpened();
  onModalWithdrawn();
  expect(opened).toEqual(['a', 'b']);
});

test('a reset drops what waits', () => {
  const { ask, opened, onModalOpened, onModalClosed, resetModalQueue } = createLog();
  ask('a');
  onModalOpened();
  ask('b');
  resetModalQueue();
  // The late end of a finds nothing waiting, so b never runs.
  onModalClosed();
  expect(opened).toEqual(['a']);
});
