import { renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, it } from 'vitest';
import { setUserId, store } from '../../core/store';
import { deviceDb } from '../../data/app';
import { getChatMessageSender } from '../senders/stored';
import { useCampaignPermissions } from './accessors';
import { ACTIONS } from './actions';

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;

afterAll(async () => {
  setUserId(null);
  await deviceDb.reset();
});

it('knows rights and voices by the campaign on the device', async () => {
  setUserId('me');
  const hero = { name: 'Hero', players: { me: true } };
  await deviceDb.db.set('campaigns', 'c1', {
    owner: 'ann',
    membersArray: ['ann', 'me'],
    characters: { hero },
  });

  const { result, rerender } = renderHook(() => useCampaignPermissions('c1', 'hero'), { wrapper });
  expect(Object.values(result.current).some(Boolean)).toBe(false);
  await waitFor(() => expect(result.current[ACTIONS.CHARACTER.EDIT]).toBe(true));
  expect(result.current[ACTIONS.CAMPAIGN.EDIT]).toBe(false);
  const shown = result.current;
  rerender();
  expect(result.current).toBe(shown);

  const getSender = (character: string) => getChatMessageSender({ campaignId: 'c1', character });
  expect(await getSender('hero')).toEqual({ type: 'CHARACTER', sender: { ...hero, key: 'hero' } });
  expect(await getSender('gone')).toEqual({ type: 'CHARACTER', sender: { key: 'gone' } });
});
