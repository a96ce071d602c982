import { act, fireEvent, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { type TextKey, t } from '../../i18n';
import { DataHandlerView, type DataHandlerViewProps } from '.';

type Part = 'loading' | 'empty' | 'error' | 'outdated' | 'content';
const TEXTS: Record<Part, string> = {
  loading: 'shared:common.loading',
  empty: 'client:template.dataHandlerView.emptyTitle',
  error: 'client:template.dataHandlerView.errorTitle',
  outdated: 'client:template.dataHandlerView.outdatedText',
  content: 'the content',
};
const errors = ['No right to read this'];

const CASES: Array<[string, DataHandlerViewProps, Part[]]> = [
  ['nothing yet', { loading: true }, ['loading']],
  ['nothing at all', {}, ['empty']],
  ['the reader says that it is done', { loading: true, meta: { loading: false } }, ['empty']],
  ['an empty list while loading', { data: [], loading: true }, ['empty']],
  ['a list while loading', { data: [1], meta: { loading: true } }, ['content']],
  ['a list while loading, to be covered', { data: [1], loading: true, alwaysShowLoading: true }, ['loading']],
  ['true', { data: true }, ['content']],
  ['a number', { data: 3 }, ['empty']],
  ['an empty record, to be shown', { data: {}, showOnEmpty: true }, ['content']],
  ['outdated data', { data: [1], meta: { errors } }, ['outdated', 'content']],
  ['a failed read', { meta: { error: new Error('permission-denied') } }, ['error']],
  ['a failed read with older data', { data: [1], meta: { error: new Error() } }, ['outdated', 'content']],
];

test.each(CASES)('%s', (_, props, expected) => {
  const { queryByText } = render(<DataHandlerView {...props}>{() => TEXTS.content}</DataHandlerView>);
  const seen = Object.entries(TEXTS).flatMap(([part, text]) =>
    queryByText(t(text as TextKey)) ? [part] : [],
  );
  expect(seen.toSorted()).toEqual(expected.toSorted());
});

test('shows the first error, and tries again where there is a way to', () => {
  const refetch = vi.fn();
  const { getByText, queryByRole, rerender } = render(
    <DataHandlerView meta={{ errors }} refetch={refetch} />,
  );
  getByText('No right to read this');
  fireEvent.click(getByText(t('client:template.dataHandlerView.retry')));
  rerender(<DataHandlerView data={[1]} meta={{ errors }} refetch={refetch} />);
  fireEvent.click(getByText(t('client:template.dataHandlerView.outdatedText')));
  expect(refetch).toHaveBeenCalledTimes(2);
  rerender(<DataHandlerView data={[]} />);
  expect(queryByRole('button')).toBeNull();
});

test('what has not come says so while there is no connection', async () => {
  vi.useFakeTimers();
  const { queryByText } = render(<DataHandlerView loading />);
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const isOffline = async () => {
    await act(() => vi.advanceTimersByTimeAsync(3000));
    return !!queryByText(t('client:template.statusBar.offline'));
  };
  window.dispatchEvent(new Event('offline'));
  expect(await isOffline()).toBe(true);
  isOnline.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await isOffline()).toBe(false);
  vi.useRealTimers();
});
