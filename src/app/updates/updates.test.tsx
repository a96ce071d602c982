/*
 * Tests the version comparison, the way from the status line through the updater, and the hook for
 * pending writes. The first test passes plain objects, the second uses the app's real store, which
 * all tests here share, and the third replaces the clock and the server's answer.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import {
  addTrackedBundle,
  remTrackedBundle,
  setLocalBundle,
  setRemoteBundle,
  setUpdaterData,
  store,
} from '../../core/store';
import { SECOND } from '../../core/time';
import { findOutdatedBundles, getBundleLocalAll, getBundleRemoteAll, getOutdatedBundles } from './bundles';
import { StatusBarNewVersion } from './StatusBarNewVersion';
import { Updater } from './Updater';
import { useFirestoreHavePendingWrites } from './useFirestoreHavePendingWrites';

const MEGABYTE = 1024 * 1024;
const NAMES = ['monsters', 'spells'];
// The store outlives a test, so bundles are untracked and emptied on both sides. Real timers come
// back here even if the test that faked them failed.
afterEach(() => {
  vi.useRealTimers();
  for (const name of NAMES) {
    store.dispatch(remTrackedBundle(name));
    store.dispatch(setLocalBundle(name));
    store.dispatch(setRemoteBundle(name));
  }
});

test('outdated is what is tracked and newer on the server', () => {
  const remote = {
    a: { _version: 3, size: 5, docsCount: 2 },
    b: { _version: 2 },
    c: { _version: 9, size: 7 },
  };
  // c goes from 1 to 9 and a from nothing to 3, while b is equal and "unknown" is 0 on both sides.
  // The sizes add up to 7 + 5 = 12; c has no `docsCount`, so the 2 comes from a alone.
  const local = { b: { _version: 2 }, c: { _version: 1 } };
  expect(findOutdatedBundles(['c', 'b', 'a', 'unknown'], local, remote)).toEqual({
    updates: ['c', 'a'],
    docsCount: 2,
    size: 12,
  });
  expect(findOutdatedBundles([], local, remote)).toBeUndefined();
});

test('the updater takes over what the top line offers, which is then gone', async () => {
  for (const name of NAMES) {
    store.dispatch(addTrackedBundle(name));
    // Two bundles of 4 documents and 0.75 megabytes each make the 8 and the 1.5MB expected below.
    store.dispatch(setRemoteBundle(name, { _version: 2, docsCount: 4, size: 0.75 * MEGABYTE }));
  }
  const { container } = render(
    <Provider store={store}>
      <StatusBarNewVersion />
    </Provider>,
  );
  const outdated = getOutdatedBundles();
  if (!outdated) throw new Error('nothing is outdated');
  // Dispatched directly instead of by a press on the line, which would also change the root route.
  act(() => void store.dispatch(setUpdaterData(outdated, getBundleRemoteAll() ?? {})));
  render(
    <Provider store={store}>
      <Updater />
    </Provider>,
  );
  expect(screen.getByText('Existem 8 atualizações (1.5MB).')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Atualizar' }));
  await screen.findByText('Atualização realizada com sucesso!');
  expect(getBundleLocalAll()).toEqual(getBundleRemoteAll());
  // This container belongs to the status line rendered first, which empties itself once local and
  // remote versions are equal.
  expect(container.textContent).toBe('');
});

test('writes are called pending only when the server lets them wait', async () => {
  vi.useFakeTimers();
  let finish = () => {};
  // Each call replaces `finish`, so it ends the latest wait and not an earlier one.
  const waitForWrites = () =>
    new Promise<void>(resolve => {
      finish = resolve;
    });
  const { result } = renderHook(() => useFirestoreHavePendingWrites(waitForWrites));
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  // Just short of the 2 seconds after which a wait counts as pending.
  await pass(1.9 * SECOND);
  finish();
  await pass(SECOND);
  // 2.9 seconds have passed. Had the first timer not been cleared at 1.9, it would have fired by
  // now.
  expect(result.current).toBe(false);
  // The next check has begun by now.
  await pass(4 * SECOND);
  // The second check began at 1.9 + 2 = 3.9 seconds and hit its limit at 5.9; the clock stands at
  // 6.9.
  expect(result.current).toBe(true);
  finish();
  // No time has to pass, but the promise's continuation needs a chance to run.
  await pass(0);
  expect(result.current).toBe(false);
});
