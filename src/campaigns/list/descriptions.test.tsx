/*
 * Tests what a chat's row says: the description under the title, its marks, and the day of its
 * last activity. The description tests store messages in the local database and read them back
 * through useCampaignChatProps, so query, preview and component are checked together. They share
 * one signed-in user and one campaign, set up once, while messages are removed after each test.
 * The date tests replace the clock.
 */
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { Profiler } from 'react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { CHAT_STATUS, CHAT_TYPES, CHAT_USER_STATUS, type ChatStatus } from '../../core/chatEnums';
import { CAMPAIGNS } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import { HOUR } from '../../core/time';
import { type Campaign, deviceDb, fsMessages } from '../../data/app';
import type { Chat, LocalMessage } from '../../data/app/records';
import { i18n } from '../../i18n';
import { BaseItem } from './BaseItem';
import { CampaignDescription } from './CampaignDescription';
import { ChatItemRight } from './ChatItemRight';
import { getFormattedChatDate } from './chatDate';
import { PrivateChatDescription } from './PrivateChatItem';
import { useCampaignChatProps } from './useCampaignChatProps';

const { READY, LOADING, ERROR, NEW_CONTACT } = CHAT_STATUS;
/**
 * Message statuses as numbers; the last marks a gap, which the query for the newest message leaves
 * out.
 */
const [PENDING, SYNC, MISSING] = [0, 1, 3] as const;

beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  setUserId('me');
  // Names one character; nothing is stored about the sender ann, whom the expected rows call ???.
  const campaign: Partial<Campaign> = { characters: { hero: { name: 'Hero', color: '#123456' } } };
  await deviceDb.collection<Campaign>(CAMPAIGNS).set('c1', campaign);
});
afterEach(async () => {
  cleanup();
  // Messages are keyed by their place in the case, so a leftover with seq 1 would outrank the
  // single message of the next case.
  await Promise.all((await fsMessages.get()).map(({ key }) => fsMessages.delete(key)));
});
afterAll(async () => {
  vi.useRealTimers();
  setUserId(null);
  await deviceDb.reset();
});

type Sent = Partial<LocalMessage>;
const HELLO: Sent = { text: 'Hello' };

const draw = async (Description: typeof CampaignDescription, status: ChatStatus, messages: Sent[]) => {
  const row = { campaignId: 'c1', status: SYNC, player: 'ann' };
  // The place in the array becomes seq, so the last message of a case is the newest; its own
  // fields override those of the row.
  for (const [seq, message] of messages.entries()) {
    await fsMessages.set(String(seq), { ...row, seq, ...message });
  }
  const Row = () => {
    const { lastMessage, messageText } = useCampaignChatProps('c1');
    // Draws nothing until the stored message has been read, or the row would pass through the
    // empty state first. Cases without messages are drawn at once.
    const isThere = !messages.length || !!lastMessage;
    return isThere && <Description {...{ chatId: 'c1', status, lastMessage, messageText }} />;
  };
  return render(
    <Provider store={store}>
      <Row />
    </Provider>,
  ).container;
};

test.each<[string, ChatStatus, Sent[]]>([
  ['No messages yet...', READY, []],
  ['Loading...', LOADING, []],
  ['error loading campaign data...', ERROR, [HELLO]],
  ['??? LEFT', ERROR, [HELLO, { system: 'MEMBER_LEFT' }]],
  ['', READY, [{ system: 'NO_MORE_MESSAGES' }]],
  ['???: Hello', READY, [HELLO, { status: MISSING }]],
  ['You: On its way', READY, [HELLO, { text: 'On its way', status: PENDING, player: 'me' }]],
  ['???: 📷 Picture', READY, [{ ...HELLO, media: 'a.jpg' }]],
  ['Message deleted by the campaign owner', READY, [{ ...HELLO, change: 3 }]],
  ['Hero: Hello', READY, [{ ...HELLO, character: 'hero' }]],
  ['???: Hello', READY, [{ ...HELLO, character: 'gone' }]],
  ['GM: Hello', READY, [{ ...HELLO, character: '*NARRATOR*' }]],
  ['Bo: Hello', READY, [{ ...HELLO, character: '*#*Bo' }]],
])('a campaign’s row says “%s”', async (text, status, messages) => {
  const row = await draw(CampaignDescription, status, messages);
  // Drops one leading character from U+E000 up, where icon fonts keep their glyphs. The camera
  // emoji lies beyond U+FFFF and so stays in the text.
  await waitFor(() => expect(row.textContent?.replace(/^[\uE000-\uFFFF]/u, '')).toBe(text));
});

test.each<[string, ChatStatus, Sent[]]>([
  ['Hello', READY, [HELLO]],
  ['You: Hello', READY, [{ ...HELLO, player: 'me' }]],
  ['No messages yet...', NEW_CONTACT, [HELLO]],
  ['This message was deleted', NEW_CONTACT, [{ ...HELLO, change: 2 }]],
])('a private chat’s row says “%s”', async (text, status, messages) => {
  const row = await draw(PrivateChatDescription, status, messages);
  await waitFor(() => expect(row.textContent).toContain(text));
});

test.each<[string, Partial<Chat>]>([
  ['Chat Archived', { userStatus: CHAT_USER_STATUS.ARCHIVED }],
  ['You can not send messages in this campaign.', { status: CHAT_STATUS.LEFT_CHAT }],
  ['You can not send messages to this user', { status: CHAT_STATUS.UNAVAILABLE }],
])('a row is heard with its mark: %s', (name, changes) => {
  const item = { key: 'c1', name: 'Attic', type: CHAT_TYPES.CAMPAIGN, status: READY, ...changes } as Chat;
  render(
    <Provider store={store}>
      <BaseItem
        item={item}
        description={null}
        AvatarComponent={() => null}
        avatarProps={{}}
        onPress={() => {}}
        hideShowMoreOptions
      />
    </Provider>,
  );
  // The mark has to lie inside the row's button, so that its name is heard as part of it.
  expect(screen.getByRole('button').contains(screen.getByRole('img', { name }))).toBe(true);
});

test('a row names the day as shortly as can be', () => {
  // Fakes Date alone, at Wednesday 13 January 2027, 20:30; timers run as usual.
  vi.useFakeTimers({ now: new Date(2027, 0, 13, 20, 30), toFake: ['Date'] });
  const say = (...[day, hour]: [day: number, hour: number]) =>
    getFormattedChatDate(new Date(2027, 0, day, hour));
  expect([
    getFormattedChatDate(undefined),
    say(13, 0),
    say(12, 23),
    say(8, 9),
    say(7, 1),
    say(6, 23),
  ]).toEqual(['--/--', '12:00 AM', 'Yesterday', 'Fri', 'Thu', '1/6/2027']);
});

test('at midnight the rows say by themselves that today has become yesterday', () => {
  vi.useFakeTimers({ now: new Date(2027, 0, 13, 20, 30), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const row = { type: CHAT_TYPES.CAMPAIGN, status: READY, isMuted: false, isCalling: false };
  const draws = vi.fn();
  const { container, unmount } = render(
    <Profiler id="rows" onRender={draws}>
      <ChatItemRight {...row} lastActivityAt={new Date(2027, 0, 13, 9)} />
      <ChatItemRight {...row} lastActivityAt={new Date(2027, 0, 12, 9)} />
    </Profiler>,
  );
  // Two rows, yet one timer between them.
  expect(vi.getTimerCount()).toBe(1);
  act(() => void vi.advanceTimersByTime(3 * HOUR));
  // At 23:30 nothing has been redrawn; an hour later both labels change in a single commit, which
  // makes two with the mount.
  expect([container.textContent, draws.mock.calls.length]).toEqual(['9:00 AMYesterday', 1]);
  act(() => void vi.advanceTimersByTime(HOUR));
  expect([container.textContent, draws.mock.calls.length]).toEqual(['YesterdayTue', 2]);
  // At 0:30 on the 15th, the 13th is no longer yesterday and gets its weekday.
  act(() => void vi.advanceTimersByTime(24 * HOUR));
  expect(container.textContent).toBe('WedTue');
  unmount();
  // Unmounting the rows must also give up the timer for the next midnight.
  expect(vi.getTimerCount()).toBe(0);
});
