import { renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { ChatFilters } from '../../core/sharedValues';
import { deviceDb, setChat } from '../../data/app';
import { useChatList } from './useChatList';

const [CAMPAIGN, PRIVATE_CHAT, ATJ] = [0, 1, 2] as const;
const [READY, DELETED, ERROR] = [1, 2, 5] as const;
const [ARCHIVED, UNREAD] = [1, 2] as const;

beforeAll(async () => {
  await deviceDb.reset(); // an earlier file may have left its chats
  const rows = {
    crown: { type: CAMPAIGN, name: 'Sunken Crown', lookingForPlayers: true },
    attic: { type: CAMPAIGN, name: 'Attic', userStatus: UNREAD },
    old: { type: CAMPAIGN, name: 'Old Crown', userStatus: ARCHIVED },
    gone: { type: CAMPAIGN, name: 'Crown', status: DELETED },
    ann: { type: PRIVATE_CHAT, name: 'Ann' },
    asked: { type: ATJ, name: 'Harbour', status: ERROR },
  };
  for (const [i, [id, row]] of Object.entries(rows).entries()) {
    await setChat(id, { status: READY, lastActivityAt: new Date(1000 - i), ...row });
  }
});
afterAll(() => deviceDb.reset());

const CONTACTS: ChatFilters = { type: [PRIVATE_CHAT] };

const find = async (filters?: ChatFilters) => {
  const { result, unmount } = renderHook(() => useChatList(filters && { ...filters }));
  expect(result.current).toEqual([[], { loading: true }]);
  await waitFor(() => expect(result.current[1]).toEqual({ loading: false }));
  unmount();
  return result.current[0].map(({ key }) => key);
};

test.each<[ChatFilters | undefined, string[]]>([
  [undefined, ['crown', 'attic', 'old', 'ann', 'asked']],
  [{ userStatus: 'NOT_ARCHIVED' }, ['crown', 'attic', 'ann', 'asked']],
  [{ userStatus: 'ARCHIVED' }, ['old']],
  [{ userStatus: 'UNREAD' }, ['attic']],
  [{ userStatus: 'NOT_ARCHIVED', name: 'crown' }, ['crown', 'old']],
  [{ name: 'hárb' }, ['asked']],
  [{ type: [PRIVATE_CHAT], lookingForPlayers: true }, ['crown', 'ann']],
  [{ type: [], lookingForPlayers: true }, ['crown']],
  [{ type: [CAMPAIGN, ATJ], status: [ERROR] }, ['asked']],
])('%o shows %j', async (filters, shown) => {
  expect(await find(filters)).toEqual(shown);
});

test('the list follows its chats, and keeps the old rows while new filters load', async () => {
  const { result, rerender } = renderHook((filters: ChatFilters) => useChatList(filters), {
    initialProps: CONTACTS,
  });
  const keys = () => result.current[0].map(({ key }) => key);
  await waitFor(() => expect(keys()).toEqual(['ann']));
  await setChat('bob', {
    type: PRIVATE_CHAT,
    status: READY,
    name: 'Bob',
    lastActivityAt: new Date(2000),
  });
  await waitFor(() => expect(keys()).toEqual(['bob', 'ann']));
  rerender({ status: [ERROR] });
  expect([keys(), result.current[1]]).toEqual([['bob', 'ann'], { loading: true }]);
  await waitFor(() => expect(keys()).toEqual(['asked']));
});
