/*
 * Plays both screens of a question: `ask` is the one that waits, and the rendered hook is the one
 * that answers, is left or never opens.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { createQuestion } from './question';
import { getSyncData, ROUTE_MACRO_VALUE } from './syncData';

/**
 * With one key for both, the answer takes the question's place, so leftovers of either would show
 * up here.
 */
const { ask, useQuestion } = createQuestion(ROUTE_MACRO_VALUE, ROUTE_MACRO_VALUE);
const open = () => renderHook(useQuestion);

it('brings the answer back, and nothing lies there for the next screen', async () => {
  const answer = ask('d20', vi.fn());
  const { result, unmount } = open();
  expect(result.current[0]).toBe('d20');
  act(() => result.current[1]('2d20'));
  unmount();
  expect([await answer, getSyncData(ROUTE_MACRO_VALUE), open().result.current[0]]).toEqual([
    '2d20',
    undefined,
    undefined,
  ]);
});

it('ends without an answer when the screen is left or cannot open', async () => {
  const answer = ask('d20', vi.fn());
  open().unmount();
  // Only a returned `false` means that the screen could not open; the undefined of `vi.fn()` does
  // not.
  expect([await answer, await ask('d20', () => false)]).toEqual([undefined, undefined]);
});

it('hears only the screen that was opened last, while an older one still slides away', async () => {
  const first = ask('d20', vi.fn());
  // Must mount before the second `ask`: the hook takes its number on mounting, so this one holds 1
  // while the latest is 2, and its answer and unmount are ignored.
  const older = open();
  const second = ask('d20', vi.fn());
  const newer = open();
  older.result.current[1]('too late');
  older.unmount();
  newer.result.current[1]('3d6');
  expect([await first, await second]).toEqual([undefined, '3d6']);
});
