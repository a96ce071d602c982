import { act, renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { ATJ_STATUS } from '../../core/constants';
import { ASKING_TO_JOIN } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import type { RealtimeRef } from '../refs/types';
import {
  dbUsersListener,
  deviceDb,
  fsChats,
  fsMessages,
  MESSAGE_READ,
  MESSAGE_STATUS,
  setChat,
  setConsumingNewMessages,
  updateChat,
  updateChatName,
  useAllAskedToJoinCount,
  useCampaignsInCommonCount,
  useChatUnreadCount,
  useCombinedMeta,
  usePendingAskingToJoin,
} from '.';

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;
const draw = <Result,>(read: () => Result) => renderHook(read, { wrapper }).result;

beforeAll(() => void setUserId('me'));
afterAll(async () => {
  setUserId(null);
  await deviceDb.reset();
});

it('counts what is unread in a chat and hides it while the user reads along', async () => {
  const base = { campaignId: 'c1', player: 'ann', read: MESSAGE_READ.UNREAD, status: MESSAGE_STATUS.SYNC };
  const rows = {
    m1: base,
    m2: base,
    m3: base,
    own: { ...base, player: 'me' },
    pending: { ...base, status: MESSAGE_STATUS.PENDING },
    read: { ...base, read: MESSAGE_READ.READ },
    other: { ...base, campaignId: 'c2' },
  };
  await Promise.all(Object.entries(rows).map(([id, row]) => fsMessages.set(id, { ...row })));

  const counts = draw(() => [
    useChatUnreadCount('c1')[0],
    useChatUnreadCount('c1', false)[0],
    useChatUnreadCount(undefined)[0],
  ]);
  expect(counts.current).toEqual([0, 0, 0]);
  await waitFor(() => expect(counts.current).toEqual([3, 3, 0]));
  act(() => setConsumingNewMessages('c1', true));
  expect(counts.current).toEqual([0, 3, 0]);
  act(() => setConsumingNewMessages('c1', false));
  expect(counts.current).toEqual([3, 3, 0]);
});

it('notes when a message failed, and leaves that of a pending one to its writer', async () => {
  const changedAt = new Date(5);
  await fsMessages.set('m', { campaignId: 'c3', status: MESSAGE_STATUS.PENDING, changedAt });
  await fsMessages.update('m', { read: MESSAGE_READ.READ });
  expect(await fsMessages.doc('m').get()).toMatchObject({ changedAt });
  await fsMessages.update('m', { status: MESSAGE_STATUS.ERROR });
  expect((await fsMessages.doc('m').get())?.changedAt).not.toEqual(changedAt);
});

it('never moves the last activity of a chat back unless told to', async () => {
  const read = async () => {
    const row = await fsChats.doc('c1').get();
    return [row?.name, Number(row?.lastActivityAt)];
  };
  await updateChatName('c1', 'No chat');
  expect(await fsChats.doc('c1').get()).toBeUndefined();
  await setChat('c1', { type: 0, status: 1, name: 'Old', lastActivityAt: new Date(10) });
  await updateChat('c1', { name: 'New', lastActivityAt: new Date(5) });
  expect(await read()).toEqual(['New', 10]);
  await updateChat('c1', { lastActivityAt: new Date(20) });
  expect(await read()).toEqual(['New', 20]);
  await updateChatName('c1', 'Newer', new Date(5));
  expect(await read()).toEqual(['Newer', 5]);
});

it('gives a private chat the new name of its user', async () => {
  const lastActivityAt = new Date(10);
  await setChat('ann,me', { type: 1, status: 1, name: 'Ann', lastActivityAt });
  let deliver = (_user: unknown) => {};
  const ref = {
    path: 'users/ann',
    onSnapshot: (_options: object, onValue: typeof deliver) => {
      deliver = onValue;
      return () => undefined;
    },
  } as unknown as RealtimeRef;
  const delivered: unknown[] = [];
  dbUsersListener(
    ref,
    undefined,
    user => delivered.push(user),
    () => undefined,
  );
  deliver({ key: 'me', name: 'Me' });
  deliver({ key: 'ann', name: 'Anna' });
  await waitFor(async () =>
    expect(await fsChats.doc('ann,me').get()).toMatchObject({ name: 'Anna', lastActivityAt }),
  );
  expect(delivered).toHaveLength(2);
});

it('counts the campaigns that two users share', async () => {
  await deviceDb.db.set('campaigns', 'c1', { membersArray: ['me', 'ann'], localStatus: 1, contact: false });
  await deviceDb.db.set('campaigns', 'c2', { membersArray: ['me', 'ann'], localStatus: 2, contact: false });
  await deviceDb.db.set('campaigns', 'ann,me', {
    membersArray: ['me', 'ann'],
    localStatus: 1,
    contact: true,
  });
  await deviceDb.db.set('campaigns', 'c3', { membersArray: ['me', 'annie'], localStatus: 1, contact: false });
  const counts = draw(() => [
    useCampaignsInCommonCount('ann'),
    useCampaignsInCommonCount('ann', true),
    useCampaignsInCommonCount(undefined),
  ]);
  expect(counts.current).toEqual([0, 0, 0]);
  await waitFor(() => expect(counts.current).toEqual([1, 2, 0]));
});

it('knows the requests to join that still matter', async () => {
  for (const status of Object.values(ATJ_STATUS))
    await deviceDb.collection(ASKING_TO_JOIN).set(status, { status });
  for (const campaignId of ['c1', 'c1', 'c2']) await deviceDb.collection('askedToJoin').add({ campaignId });
  const shown = draw(() => ({
    pending: usePendingAskingToJoin()[0]?.map(({ key }) => key),
    counts: [useAllAskedToJoinCount('c1', true)[0], useAllAskedToJoinCount('c1', false)[0]],
  }));
  await waitFor(() =>
    expect(shown.current).toEqual({
      pending: expect.arrayContaining(['ASKED', 'ACCEPTED', 'REJECTED', 'UNLISTED']),
      counts: [2, undefined],
    }),
  );
  expect(shown.current.pending).toHaveLength(4);
});

it('combines the states of readers, and stays the same while they mean the same', () => {
  const { result, rerender } = renderHook(metas => useCombinedMeta(...metas), {
    initialProps: [{ loading: true }, undefined, { loading: false, error: 'a', errors: ['b', undefined] }],
  });
  expect(result.current).toEqual({ loading: true, errors: ['a', 'b'] });
  rerender([{ loading: false }]);
  const { current } = result;
  expect(current).toEqual({ loading: false });
  rerender([{ loading: false }, { loading: false }]);
  expect(result.current).toBe(current);
});
