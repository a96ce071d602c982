import { expect, it, vi } from 'vitest';
import { CHAT_TYPES } from './chatEnums';
import { createNotificationHandler, type NotificationEvent } from './notifications';
import { getPrivateChatId } from './privateChat';

const PRIVATE_CHAT = getPrivateChatId('ann', 'bob') ?? '';

const run = async (event: Partial<NotificationEvent>, focusedChat?: string) => {
  const calls: unknown[][] = [];
  const note =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args]);
  const handle = createNotificationHandler({
    checkSameCampaignFocused: vi.fn(id => id !== undefined && id === focusedChat),
    navigateToChat: note('chat'),
    navigateToAskedToJoin: note('askedToJoin'),
    navigateToAskingToJoin: note('askingToJoin'),
    navigateToModerationWarnings: note('warnings'),
    showLocalNotification: async (...args) => note('show')(...args),
  });
  await handle({ foreground: true, event: 'PRESS', ...event });
  return calls;
};

it.each<[string, Partial<NotificationEvent>, unknown[][]]>([
  [
    'a message of a campaign',
    { data: { type: 'NEW_MESSAGE', campaignId: 'c1' } },
    [['chat', CHAT_TYPES.CAMPAIGN, 'c1']],
  ],
  [
    'a private message',
    { data: { handler: 'OPEN_CHAT', campaignId: PRIVATE_CHAT } },
    [['chat', CHAT_TYPES.PRIVATE_CHAT, PRIVATE_CHAT]],
  ],
  [
    'a request to join',
    { data: { type: 'ASKED_TO_JOIN', campaignId: 'c1', atjId: 'a1' } },
    [['askedToJoin', 'c1', 'a1']],
  ],
  [
    'a refused request',
    { data: { type: 'ASKED_TO_JOIN_REJECTED', lfpId: 'l1', atjId: 'a1' } },
    [['askingToJoin', 'l1', 'a1']],
  ],
  ['a warning without a type', { data: { handler: 'OPEN_MODERATION_WARNINGS' } }, [['warnings']]],
  ['an event that is no press', { data: { type: 'MODERATION' }, event: 'DISMISSED' }, []],
  ['an event without data', {}, []],
])('opens the screen of %s', async (_, event, calls) => {
  expect(await run(event)).toEqual(calls);
});

it('shows what is delivered, unless its chat is on screen', async () => {
  const delivered = {
    event: 'DELIVERED',
    data: { type: 'NEW_MESSAGE', campaignId: 'c1' },
    notification: {
      notification: { title: 'Ann', android: { channelId: 'zund-channel-silence', count: 4 } },
    },
  };
  expect(await run(delivered, 'c1')).toEqual([]);
  const shown = (channelId: string, badgeCount: number) => [
    ['show', { title: 'Ann', android: { channelId, badgeCount, count: 4 }, data: delivered.data }],
  ];
  expect(await run(delivered, 'c2')).toEqual(shown('zund-channel', 0));
  expect(await run({ ...delivered, foreground: false })).toEqual(shown('zund-channel-silence', 4));
});
