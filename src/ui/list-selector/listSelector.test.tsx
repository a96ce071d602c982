/*
 * Tests three parts of the list selector without drawing its screens: the search through options,
 * the hook that keeps only the newest answer, and the opening of a list from outside a component.
 * The last works on the real store with navigation spied on, so what a closed list leaves there
 * can be read directly.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { host } from '../../core/host';
import { store } from '../../core/store';
import { openListSelector } from './openListSelector';
import { CLEAR, type ListOption, onSearchData } from './options';
import { useNewestAnswer } from './screen/useNewestAnswer';
import { getData, getParams } from './state';

/**
 * The index becomes the key, so 'alpha one' has key 3, and key 2 stands for an option without a
 * title.
 */
const OPTIONS: ListOption[] = ['beta', 'Zeta', undefined, 'alpha one', 'Alpha'].map((title, key) => ({
  key,
  title,
}));
const getTitles = (options?: ListOption[]) => options?.map(({ title }) => title);

// Capitals count in the order but not in the search, and '.*' is plain text, not a pattern. The
// option without a title stays in each result except where a search is required and nothing was
// typed, and it comes last.
test.each([
  [undefined, false, ['Alpha', 'Zeta', 'alpha one', 'beta', undefined]],
  ['', true, []],
  ['ALPHA', true, ['Alpha', 'alpha one', undefined]],
  [' o', false, ['alpha one', undefined]],
  ['.*', false, [undefined]],
])('searching for %j', (text, searchRequired, expected) => {
  expect(getTitles(onSearchData(text, OPTIONS, searchRequired))).toEqual(expected);
});

test('only the newest question is answered, whichever answer comes last', async () => {
  const questions: { resolve: (options: ListOption[]) => void; reject: (error: Error) => void }[] = [];
  const { result } = renderHook(() => useNewestAnswer());
  const ask = () =>
    act(async () => {
      void result.current.ask(
        () => new Promise((resolve, reject) => void questions.push({ resolve, reject })),
      );
    });
  const answer = (index: number, title: string) =>
    act(async () => questions[index]?.resolve([{ key: title, title }]));

  await ask();
  await ask();
  await answer(1, 'newer');
  // The first question is answered after the second, and its answer must not replace the newer
  // one.
  await answer(0, 'older');
  expect(getTitles(result.current.answer?.options)).toEqual(['newer']);

  await ask();
  await act(async () => questions[2]?.reject(new Error('offline')));
  expect(result.current.answer).toEqual({ error: new Error('offline') });

  await ask();
  await act(async () => result.current.drop());
  await answer(3, 'no longer asked');
  expect(result.current.answer).toBeUndefined();
});

test('a list opened from anywhere leaves nothing behind, and lets the next one stand', () => {
  const navigate = vi.spyOn(host, 'navigate').mockReturnValue(true);
  // The callback opens another list while the first is still closing, so tidying up after the
  // first must not take away the parameters of the second.
  const choose = vi.fn(() => openListSelector('second', {}, OPTIONS));
  openListSelector('first', { headerTitle: 'First' }, OPTIONS, choose);
  const { onSelect, onGoBack } = getParams(store.getState());
  onSelect?.(3);
  // Going back after a choice must not report CLEAR too: choose would then open a third list, and
  // navigate is expected only twice.
  onGoBack?.(CLEAR);
  expect(choose).toHaveBeenCalledWith(3);
  expect(getData(store.getState(), 'first')).toBeUndefined();
  expect(getParams(store.getState()).field).toBe('second');
  expect(navigate).toHaveBeenCalledTimes(2);
  navigate.mockRestore();
});
