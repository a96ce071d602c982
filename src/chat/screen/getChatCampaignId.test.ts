import { expect, it } from 'vitest';
import { getChatCampaignId } from './getChatCampaignId';

it.each<[string | undefined, Parameters<typeof getChatCampaignId>[1]]>([
  ['c1', { type: 0, id: 'c1' }],
  ['ann,me', { type: 1, id: 'ann' }],
  ['me,zoe', { type: 1, id: 'zoe' }],
  [undefined, { type: 1, id: 'me' }],
  [undefined, { type: 2, id: 'c1' }],
  [undefined, { type: 0 }],
  [undefined, undefined],
])('shows the chat %s for the route %o', (chatId, params) => {
  expect(getChatCampaignId('me', params)).toBe(chatId);
});
