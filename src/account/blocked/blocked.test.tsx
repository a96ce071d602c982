import '../../../test/network';
import { renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import {
  type Cloud,
  createCloud,
  getLocalServerSettings,
  type LocalSettings,
  setCloud,
} from '../../core/cloud';
import { setUserId, store } from '../../core/store';
import { stopAllRefCaches, syncDb } from '../../data/app';
import { useUsersContactsBlocked, useUsersContactsBlockedCount } from './useUsersContactsBlocked';

const HOST = '127.0.0.1';

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  // An earlier file's readings would go on at the server that it had.
  stopAllRefCaches();
  await syncDb.reset();
  const yes = () => true;
  server = await openTestServer({
    guard: { readDocument: yes, queryDocuments: yes, writeDocument: yes, readNode: yes, writeNode: yes },
  });
  const answer = await fetch(`http://${HOST}:${server.ports.page}/settings.json`);
  cloud = createCloud(getLocalServerSettings((await answer.json()) as LocalSettings, HOST), 'accessors');
  setCloud(cloud);
  setUserId('me');
});
afterAll(async () => {
  stopAllRefCaches();
  await syncDb.reset();
  setUserId(null);
  await cloud.close();
  await server.close();
});

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;
const draw = <Result,>(read: () => Result) => renderHook(read, { wrapper }).result;

it('lists whom the user has blocked, and nobody else', async () => {
  const shown = draw(() => ({
    keys: useUsersContactsBlocked()[0]?.map(({ key }) => key),
    meta: useUsersContactsBlocked()[1],
    count: useUsersContactsBlockedCount()[0],
  }));
  const save = (id: string, data: object) => syncDb.localDb.set('users/me/contacts', id, { protected: data });
  await save('ann', { blocked: new Date() });
  await save('ben', { blockedMe: new Date() });
  await save('cyd', {});
  await waitFor(() => expect(shown.current).toEqual({ keys: ['ann'], meta: { loading: false }, count: 1 }));
  await save('ann', { blocked: null });
  await waitFor(() => expect(shown.current).toMatchObject({ keys: [], count: 0 }));
});
