import { render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { setUserId, store } from '../../core/store';
import { i18n } from '../../i18n';
import type { ListRow } from './logic/rows';
import { NewMessagesAloud } from './NewMessagesAloud';

beforeAll(async () => {
  await i18n.init();
  setUserId('me');
});
afterAll(() => setUserId(null));

const write = (seq: number, row: Partial<ListRow> = {}) =>
  ({ key: `m${seq}`, seq, text: `line ${seq}`, player: 'ann', character: '*#*Bo', ...row }) as ListRow;

test('what others write while the chat is open is told, and nothing else', () => {
  const draw = (rows: ListRow[], isUpToDate = true) => (
    <Provider store={store}>
      <NewMessagesAloud rows={rows} isUpToDate={isUpToDate} />
    </Provider>
  );
  const { container, rerender } = render(draw([], false));
  const hear = (...shown: Parameters<typeof draw>) => {
    rerender(draw(...shown));
    return container.textContent;
  };
  const known = [write(4), write(5)];
  expect(hear(known)).toBe('');
  // Older ones, which scrolling brings, the user's own, a deleted one, and the list's own separator.
  const silent = [write(3), ...known, write(6, { player: 'me' }), write(7, { change: 2 })];
  expect(hear([...silent, write(7.5, { system: 'NEW' })])).toBe('');
  expect(hear([...silent, write(8)])).toBe('Bo: line 8');
  expect(hear([...silent, write(8), write(9, { media: 'a.jpg' })])).toBe('Bo: line 8Bo: Picture');
  // Somebody whose name is still on its way.
  expect(hear([...known, write(8, { character: undefined })])).toBe('');
  // Back from far up: what came meanwhile is there to read.
  expect(hear(known, false)).toBe('');
  expect(hear([...known, write(8), write(10)])).toBe('');
  expect(hear([...known, write(10), ...[11, 12, 13, 14].map(seq => write(seq))])).toBe(
    'Bo: line 12Bo: line 13Bo: line 14',
  );
});
