/*
 * Checks the list and the count of blocked contacts together, against the local database alone.
 * The hooks run in one component, so that each wait sees both in the same render.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { setUserId, store } from '../../core/store';
import { syncDb } from '../../data/app';
import { useUsersContactsBlocked, useUsersContactsBlockedCount } from './useUsersContactsBlocked';

// The query and the paths below both depend on this id. `void` keeps the hook from returning a
// value, as Vitest would call a returned function at the teardown.
beforeAll(() => void setUserId('me'));
afterAll(async () => {
  await syncDb.reset();
  setUserId(null);
});

it('lists whom the user has blocked, and nobody else', async () => {
  const useShown = () => ({
    keys: useUsersContactsBlocked()[0]?.map(({ key }) => key),
    meta: useUsersContactsBlocked()[1],
    count: useUsersContactsBlockedCount()[0],
  });
  const { result: shown } = renderHook(useShown, {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });
  const save = (id: string, data: object) => syncDb.localDb.set('users/me/contacts', id, { protected: data });
  // Only ann has a `blocked` value. Ben has merely blocked the user, and cyd has no such field; a
  // missing field does not match the query either.
  await save('ann', { blocked: new Date() });
  await save('ben', { blockedMe: new Date() });
  await save('cyd', {});
  await waitFor(() => expect(shown.current).toEqual({ keys: ['ann'], meta: { loading: false }, count: 1 }));
  // A lifted block is stored as null, which must drop ann from both results.
  await save('ann', { blocked: null });
  await waitFor(() => expect(shown.current).toMatchObject({ keys: [], count: 0 }));
});
