/*
 * Tests which characters a viewer gets and in what order, first on the pure function, then through
 * the hooks with the real store and local databases. The user id and both databases are shared
 * state, so they are reset at the end.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, it, test } from 'vitest';
import { CAMPAIGNS } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import { type Campaign, deviceDb, syncDb } from '../../data/app';
import { getActiveCharacters, useActiveCampaignCharacters } from './activeCharacters';
import { useFavoriteCharacter } from './useFavoriteCharacter';

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;

// `void` hides the return value, since Vitest would take a returned function for a clean-up.
beforeAll(() => void setUserId('me'));
afterAll(async () => {
  setUserId(null);
  await deviceDb.reset();
  await syncDb.reset();
});

const campaigns = deviceDb.collection<Campaign>(CAMPAIGNS);
/**
 * `sortBy` puts capitals before small letters and undefined last, hence Warden, Zora, adam and
 * then the nameless one.
 */
const CHARACTERS = {
  adam: { name: 'adam', players: { me: true } },
  nameless: { players: { me: true } },
  zora: { name: 'Zora', players: { ann: true } },
  warden: { name: 'Warden' },
  gone: { name: 'Gone', players: { me: true }, deleted: true },
};

// A deleted character stays out even as a favourite. An empty `favorites` shows nobody, while a
// missing one filters nothing.
test.each([
  ['a player', { canViewNPC: false }, ['zora', 'adam', 'nameless']],
  ['a player who speaks', { canViewNPC: false, onlyPlayable: true }, ['adam', 'nameless']],
  [
    'a game master who speaks',
    { canViewNPC: true, onlyPlayable: true },
    ['warden', 'zora', 'adam', 'nameless'],
  ],
  ['who wants favourites', { canViewNPC: true, favorites: { zora: true, gone: true } }, ['zora']],
  ['who has no favourites', { canViewNPC: true, favorites: {} }, []],
])('%s sees characters by name', (_, viewer, keys) => {
  const shown = getActiveCharacters(CHARACTERS, { userId: 'me', ...viewer });
  expect(shown.map(({ key }) => key)).toEqual(keys);
});

it('follows favourites, and gives the same list while only other things change', async () => {
  const campaign = { owner: 'me', membersArray: ['me'], characters: CHARACTERS };
  await campaigns.set('c1', campaign);
  // Only favourites are wanted but none are stored, which the hook takes for an empty set.
  await syncDb.localDb.set('users/me/campaigns', 'c1', { showOnlyFavoriteChars: true, lastNPCs: [] });

  const { result } = renderHook(
    () => ({
      list: useActiveCampaignCharacters('c1', true, true),
      favorite: useFavoriteCharacter('c1', 'zora'),
    }),
    { wrapper },
  );
  const names = () => result.current.list[0].map(({ name }) => name);
  // Without this wait the empty list below would also pass while nothing had loaded.
  await waitFor(() => expect(result.current.list[1]).toEqual({ loading: false }));
  expect(names()).toEqual([]);

  act(() => result.current.favorite[1]());
  await waitFor(() => expect(names()).toEqual(['Zora']));
  expect(result.current.favorite[0]).toBe(true);
  const [list] = result.current.list;
  // The campaign's row changes but its characters do not, so the very same array must come back,
  // not just an equal one.
  await act(() => campaigns.update('c1', { lastActiveAt: new Date() }));
  expect(result.current.list[0]).toBe(list);

  act(() => result.current.favorite[1]());
  await waitFor(() => expect(result.current.favorite[0]).toBeUndefined());
  const record = await syncDb.localDb.get('users/me/campaigns', 'c1');
  // Removing the last favourite deletes its key and leaves an empty map, with no `false` behind.
  expect(record?.favoriteChars).toEqual({});
});
