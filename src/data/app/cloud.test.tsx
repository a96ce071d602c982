/*
 * Tests the live accessors end to end: a test server is opened once, a cloud client is made from
 * the settings it hands out, and hooks are rendered while records change on the server or in the
 * local copy. The server, the client and the local database are shared by the tests, so what one
 * test writes is still there for the next. Server answers arrive late and are awaited with
 * waitFor; a plain expect stands where the value must already be right.
 */
import '../../../test/network';
import { act, renderHook, waitFor } from '@testing-library/react';
import { ref, set } from 'firebase/database';
import { deleteDoc, disableNetwork, doc, enableNetwork, setDoc } from 'firebase/firestore';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import {
  type Cloud,
  createCloud,
  getLocalServerSettings,
  type LocalSettings,
  setCloud,
} from '../../core/cloud';
import { getFirestore } from '../../core/cloud/data';
import { setUserId, store } from '../../core/store';
import {
  stopAllRefCaches,
  syncDb,
  useLookingForPlayersRemote,
  useUserOnline,
  useUserStatus,
  useUsers,
  useUserUnreadActivitiesCount,
} from '.';
import { useCollection, useCollectionPaginated, useDocData } from './cloud';

const HOST = '127.0.0.1';

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  // An earlier file's readings would go on at the server that it had.
  stopAllRefCaches();
  await syncDb.reset();
  // Every guard grants access, so the tests can write to any path, also to records that features
  // may only read.
  const yes = () => true;
  server = await openTestServer({
    guard: { readDocument: yes, queryDocuments: yes, writeDocument: yes, readNode: yes, writeNode: yes },
  });
  // The ports are known only once the server is open, so the client's settings are fetched from
  // its page port and not written down here.
  const answer = await fetch(`http://${HOST}:${server.ports.page}/settings.json`);
  cloud = createCloud(getLocalServerSettings((await answer.json()) as LocalSettings, HOST), 'accessors');
  // The cloud is in place before there is a user, since a user id is what makes several hooks
  // start to read.
  setCloud(cloud);
  setUserId('me');
});
afterAll(async () => {
  // Listens end first, then the client that carries them, and the server last, so nothing is left
  // listening to something already closed.
  stopAllRefCaches();
  await syncDb.reset();
  setUserId(null);
  await cloud.close();
  await server.close();
});

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;
/**
 * The result is an object whose `current` is replaced with each render: read `shown.current` anew
 * each time instead of keeping its value.
 */
const draw = <Result,>(read: () => Result) => renderHook(read, { wrapper }).result;

it('follows other users, but not the presence of one who is blocked', async () => {
  const { database } = server.join();
  await set(ref(database, 'users/ann'), { name: 'Ann' });
  await set(ref(database, 'usersStatus/ann'), { o: true });
  await set(ref(database, 'usersStatus/me'), { o: true });

  // One case each: bob has no record and undefined no reference, yet both keep their place in the
  // list. Ann's presence has `o` but no `lo`, which counts as online. With `requireCommon` she is
  // offline, as no campaign on this device has her as a member. The user's own presence stays
  // undefined although it was written above.
  const shown = draw(() => ({
    names: useUsers(['bob', undefined, 'ann'])[0]?.map(user => user?.name),
    isOnline: useUserOnline('ann'),
    isFriendOnline: useUserOnline('ann', true),
    own: useUserStatus('me')[0],
  }));
  await waitFor(() =>
    expect(shown.current).toEqual({
      names: [undefined, undefined, 'Ann'],
      isOnline: true,
      isFriendOnline: false,
      own: undefined,
    }),
  );
  await set(ref(database, 'users/ann'), { name: 'Anna' });
  await waitFor(() => expect(shown.current.names?.[2]).toBe('Anna'));
  // The getter is replaced before the event goes out, so whoever reads `onLine` while handling the
  // event already finds false.
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  act(() => void window.dispatchEvent(new Event('offline')));
  expect(shown.current.isOnline).toBe(false);
  network.mockRestore();
  act(() => void window.dispatchEvent(new Event('online')));
  expect(shown.current.isOnline).toBe(true);
  // The block is written to the local copy of the contact alone. `useUserStatus` then has no
  // reference to ask for, so ann counts as offline although her presence on the server still says
  // `o: true`.
  await syncDb.localDb.set('users/me/contacts', 'ann', { protected: { blockedMe: '2027-01-01' } });
  await waitFor(() => expect(shown.current.isOnline).toBe(false));
});

it('reads documents of the cloud live and in pages', async () => {
  const write = (id: string, data: object) => setDoc(doc(getFirestore(), `games/${id}`), data);
  // Of the three games, g2 and g3 are unread, which gives the count of 2 below.
  for (const at of [1, 2, 3]) await write(`g${at}`, { at, unread: at > 1 });
  const games = syncDb.collection('games');

  // With a page size of 2 and `at` descending, the first page holds g3 and g2, and `loadMore` goes
  // on after g2 with g1.
  const shown = draw(() => ({
    game: useDocData('games', 'g1').slice(0, 2),
    unread: useCollection(games.where('unread', '==', true))[0]?.length,
    pages: useCollectionPaginated(games.orderBy('at', 'desc'), 2),
  }));
  const keys = () => shown.current.pages[0].map(({ key }) => key);
  await waitFor(() =>
    expect(shown.current).toMatchObject({ unread: 2, game: [{ key: 'g1', at: 1 }, { loading: false }] }),
  );
  await waitFor(() => expect(keys()).toEqual(['g3', 'g2']));
  await act(() => shown.current.pages[1].loadMore());
  expect(keys()).toEqual(['g3', 'g2', 'g1']);

  // Takes g2 out of the unread query, from 2 to 1. The deleted g1 becomes undefined with `loading`
  // false: known to be missing, not still awaited.
  await write('g2', { at: 2, unread: false });
  await deleteDoc(doc(getFirestore(), 'games/g1'));
  await waitFor(() =>
    expect(shown.current).toMatchObject({ unread: 1, game: [undefined, { loading: false }] }),
  );
});

it('reads listings and unread warnings from the server, where no copy of them is kept', async () => {
  const write = (path: string, data: object) => setDoc(doc(getFirestore(), path), data);
  const shown = draw(() => ({
    warnings: useUserUnreadActivitiesCount()[0],
    name: useLookingForPlayersRemote('c1')[0]?.name,
    nothing: useLookingForPlayersRemote(undefined)[0],
  }));
  // Before the server has answered there is no count at all; the 0 that follows is its answer for
  // an empty collection.
  expect(shown.current.warnings).toBeUndefined();
  await waitFor(() => expect(shown.current.warnings).toBe(0));
  await write('users/me/activity/a1', { unread: true });
  await write('users/me/activity/a2', { unread: false });
  await write('lookingForPlayers/c1', { name: 'Attic' });
  await waitFor(() => expect(shown.current).toEqual({ warnings: 1, name: 'Attic', nothing: undefined }));
});

it('takes what nobody could ask for neither for missing nor for empty', async () => {
  await disableNetwork(getFirestore());
  // Nothing has been written to this collection, so the client's cache has no document to offer
  // while the network is off.
  const moves = syncDb.collection('moves').orderBy('at');
  const shown = draw(() => ({
    loading: [useLookingForPlayersRemote('far')[1].loading, useCollection(moves)[1].loading],
    log: useCollectionPaginated(moves)[1],
  }));
  await waitFor(() => expect(shown.current.log.error).toMatchObject({ code: 'unavailable' }));
  // The live accessors drop the empty result from the cache and go on loading, while the pages,
  // which ask once, report an error.
  expect(shown.current.loading).toEqual([true, true]);

  await enableNetwork(getFirestore());
  await waitFor(() => expect(shown.current.loading).toEqual([false, false]));
  // The listens recover by themselves once the network is back; the pages have to be asked again.
  await act(() => shown.current.log.refresh());
  expect(shown.current.log).toMatchObject({ loading: false, error: undefined });
});
