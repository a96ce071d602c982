/*
 * Checks which options a user gets for a chat, by their titles in order. Each case stores a
 * campaign in the device database and the user's own record of it in the local part of syncDb,
 * then runs the hook inside the store and navigation it depends on and waits for both records to
 * arrive.
 */
import { NavigationContainer } from '@react-navigation/native';
import { renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CHAT_STATUS } from '../../core/chatEnums';
import { CAMPAIGN_LOCAL_STATUS, USER_CAMPAIGN_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import { type Campaign, deviceDb, syncDb, useCampaign, useUserCampaign } from '../../data/app';
import type { Chat, UserCampaign } from '../../data/app/records';
import { i18n } from '../../i18n';
import { useChatOptions } from './useChatOptions';

const wrapper = ({ children }: PropsWithChildren) => (
  <Provider store={store}>
    <NavigationContainer>{children}</NavigationContainer>
  </Provider>
);

beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  setUserId('me');
});
afterAll(async () => {
  setUserId(null);
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
});

/**
 * A campaign marked as deleted; its case expects neither Mute nor Unmute.
 */
const OVER = { localStatus: CAMPAIGN_LOCAL_STATUS.DELETED };
const { ARCHIVED } = USER_CAMPAIGN_STATUS;
/**
 * Months count from 0, so this is 1 February 2020, long enough ago for a mute to have run out.
 */
const PAST = new Date(2020, 1);

test.each<[string, Partial<Campaign>, Partial<UserCampaign>, Partial<Chat>, string[]]>([
  ['an owner', { owner: 'me' }, {}, {}, ['Archive', 'Mute']],
  ['a player', {}, { muted: 'FOREVER' }, {}, ['Archive', 'Unmute', 'Report Campaign']],
  ['whose mute has ended', {}, { muted: PAST }, {}, ['Archive', 'Mute', 'Report Campaign']],
  ['who filed it', OVER, { userStatus: ARCHIVED }, {}, ['Unarchive', 'Report Campaign']],
  ['who has left', { membersArray: [] }, {}, { status: CHAT_STATUS.LEFT_CHAT }, ['Archive', 'Delete']],
  ['a pupil', { protected: { tutorial: 'welcome' } }, {}, {}, ['Archive', 'Mute']],
  ['a friend', { contact: true }, {}, { type: 1 }, ['Archive', 'Mute', 'Report User Profile', 'Delete']],
])('%s can do so much with a chat', async (who, campaign, record, row, titles) => {
  // Gives each case its own records: 'an owner' is stored under an-owner.
  const key = who.replaceAll(' ', '-');
  // The user is a member unless the case says otherwise, as the one who has left does with an
  // empty array.
  await deviceDb.collection<Campaign>(CAMPAIGNS).set(key, { membersArray: ['me'], ...campaign });
  await syncDb.localDb.set(`users/me/${CAMPAIGNS}`, key, record);
  const chat: Chat = { key, type: 0, status: CHAT_STATUS.READY, ...row };
  const { result } = renderHook(
    () => {
      const [[stored], [own]] = [useCampaign(key), useUserCampaign(key)];
      const options = useChatOptions(chat);
      // isLoaded keeps the wait from ending on a list computed before the records were read.
      return { isLoaded: !!stored && !!own, titles: options.map(({ title }) => title) };
    },
    { wrapper },
  );
  await waitFor(() => expect(result.current).toEqual({ isLoaded: true, titles }));
});
