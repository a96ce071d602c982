/*
 * Draws single chat rows against a local database and checks what a reader sees, hears and can do
 * with them. The setup stores two campaigns with the same characters, one owned by another user
 * and one by the current user, so a test switches roles by campaignId alone. Most tests build a
 * row with write, render it with draw and read the page; the last ones for options and redraws
 * call the functions directly. The navigate function of the host is replaced by a mock for the
 * whole run and put back at the end.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ZUND_BOT_USER_ID } from '../../core/constants';
import { host, registerHost } from '../../core/host';
import { getPrivateChatId } from '../../core/privateChat';
import { setUserId, store } from '../../core/store';
import {
  clearSyncData,
  getSyncData,
  IMAGE_VIEWER_PROPS,
  ROUTE_SELECTED_CAMPAIGN,
  setSyncData,
} from '../../core/syncData';
import { deviceDb } from '../../data/app';
import { i18n, t } from '../../i18n';
import { processRoll } from '../../messaging/dice/rollMarkup';
import { resetModalQueue, SelectRoot } from '../../ui/modal';
import { ChatMessage, type ChatRow } from '.';
import { checkDrawsAlike } from './checkDrawsAlike';
import { getMessageOptions } from './options/messageOptions';

/**
 * Taken when the module loads, before beforeAll registers the mock, so that afterAll can restore
 * it.
 */
const { navigate } = host;
const opened = vi.fn(() => true);

beforeAll(async () => {
  await i18n.init();
  setUserId('me');
  registerHost({ navigate: opened });
  // One character for each case: hero is played by ann, beast by nobody, and ghost is deleted
  // although it has a player.
  const characters = {
    hero: { name: 'Hero', color: '#123456', players: { ann: true } },
    beast: { name: 'Beast', color: '#654321' },
    ghost: { name: 'Ghost', deleted: true, players: { ann: true } },
  };
  const campaign = { owner: 'ann', membersArray: ['ann', 'me'], characters };
  await deviceDb.db.set('campaigns', 'c1', campaign);
  // Same members and characters, but here the current user is the owner. No campaign c3 is stored,
  // which a later test relies on.
  await deviceDb.db.set('campaigns', 'c2', { ...campaign, owner: 'me' });
});
afterEach(cleanup);
afterAll(async () => {
  registerHost({ navigate });
  setUserId(null);
  await deviceDb.reset();
});

const SETTINGS = { disableTextFormatting: false, showRollResult: false, hidePlayerNameOnChat: false };
/**
 * Months count from 0, so this is 2 January 2026 in local time. At noon the time in the head ends
 * in PM, which many patterns below look for.
 */
const noon = new Date(2026, 0, 2, 12);
/**
 * A plain message from the bot, with the given fields laid over it. Each call makes a new object
 * with the same values, which the redraw test needs.
 */
const write = (row: Partial<ChatRow> = {}) =>
  ({
    ...{
      key: 'm1',
      campaignId: 'c1',
      seq: 2,
      status: 1,
      text: 'Hello',
      player: ZUND_BOT_USER_ID,
      sTime: noon,
    },
    ...row,
  }) as ChatRow;

/**
 * Without a row above, the message gets a head but no date, as the tests below show.
 */
const draw = (row?: Partial<ChatRow>, above?: ChatRow, settings = SETTINGS) =>
  render(
    <Provider store={store}>
      <NavigationContext.Provider value={{} as never}>
        <ChatMessage currentMessage={write(row)} previousMessage={above} chatSettings={settings} />
      </NavigationContext.Provider>
    </Provider>,
  ).container;
/**
 * Any run of whitespace becomes one plain space, so the patterns need not know which kind of space
 * or line break the page holds.
 */
const read = (element: Element) => element.textContent?.replace(/\s+/g, ' ');

// The body follows the time without a gap in the read text, hence patterns such as PMHello. The
// two tutorial cases differ in the tutorial field alone: with it the text is a key to translate,
// without it the same words are shown as they were typed.
test.each<[string, Partial<ChatRow>, shown: RegExp, options: boolean]>([
  ['a text', {}, /Zund.*PMHello/, true],
  [
    'what moderators removed',
    { adminRemoved: true, change: 2, media: 'a/b/c' },
    /Removed by moderators/,
    false,
  ],
  ['what its sender deleted', { change: 2, media: 'a/b/c' }, /This message was deleted$/, false],
  ['what the owner deleted', { change: 3 }, /Message deleted by the campaign owner$/, false],
  ['a narrator', { character: '*NARRATOR*' }, /GM - Zund/, true],
  ['an NPC', { character: '*#*Old Bo' }, /Old Bo - Zund/, true],
  ['a key of the script', { tutorial: 'END', text: 'shared:tutorial.end.bot' }, /PM(?!shared)/, true],
  ['the same words of a user', { text: 'shared:tutorial.end.bot' }, /PMshared:tutorial/, true],
  ['a system message', { system: 'MEMBER_LEFT' }, /^ZUND LEFT$/, false],
  ['one unread', { system: 'NEW', text: 1 }, /^UNREAD MESSAGE$/, false],
  ['several unread', { system: 'NEW', text: 5 }, /^UNREAD MESSAGES$/, false],
  ['a system message without a text', { system: 'CUSTOM' }, /^$/, false],
])('%s', (_, row, shown, hasOptions) => {
  expect(read(draw(row))).toMatch(shown);
  expect(!!screen.queryByRole('button', { name: /Message Actions$/ })).toBe(hasOptions);
});

test('a day begins with its first row, also where that tells of the campaign', () => {
  const eve = write({ sTime: new Date(2026, 0, 1, 12) });
  // Undefined gives an ordinary message, the other value a system row. Below eve, a day earlier,
  // both must open with the date; below a row of the same noon neither may.
  for (const system of [undefined, 'MEMBER_LEFT'] as const) {
    expect(read(draw({ system }, eve))).toMatch(/^Fri, Jan 2, 2026/);
    expect(read(draw({ system }, write()))).not.toContain('2026');
  }
});

test('whose words are whose, and what became of them', async () => {
  // The marks carry the role img and their meaning as label, so this lists them in the order in
  // which they are drawn.
  const marks = () => screen.queryAllByRole('img').map(mark => mark.getAttribute('aria-label'));
  draw({ character: 'hero' }, undefined, { ...SETTINGS, hidePlayerNameOnChat: true });
  await screen.findByText('Hero');
  expect(screen.queryByText(/Zund/)).toBeNull();
  expect(marks()).toEqual([]);
  cleanup();
  // All three marks at once: origText gives the roll, change 1 the edit, and status 0 on an own
  // message the waiting.
  draw({ player: 'me', character: 'hero', origText: '//d20//', change: 1, status: 0 });
  await screen.findByText('Hero');
  expect(marks()).toEqual(['Contains a dice roll', 'Edited', 'Waiting to be sent']);
  cleanup();
  // Status 0 again, but a message that is underway does not count as waiting.
  draw({ player: 'me', status: 0, isUnderway: true });
  expect(marks()).toEqual([]);
  cleanup();
  // A failed message keeps its edited mark; the failure itself is a button and so is missing from
  // the list.
  draw({ player: 'me', status: 2, change: 1 });
  expect(marks()).toEqual(['Edited']);
  screen.getByRole('button', { name: 'Error sending message' });
  // Its text stands above; the keys come to the button alone.
  const options = screen.getByRole('button', { name: /, Message Actions$/ });
  expect(options.ariaLabel).not.toContain('Hello');
  // The Tab key comes first so that the focus counts as moved by keys. That is what makes the
  // label grow from the sender's name to the whole message.
  fireEvent.keyDown(document.body, { key: 'Tab' });
  act(() => options.focus());
  expect(options.ariaLabel).toMatch(/: Hello, .*, Edited, Error sending message, Message Actions$/);
  cleanup();
  for (const [showRollResult, heard] of [
    [false, ': Wind 🎲 7, '],
    [true, ': Wind 🎲 0d6 + 7: [] + 7 = 7, '],
  ] as const) {
    // No die is thrown for 0d6, so the sum is 7 on every run and the expected words can be fixed:
    // 7 alone, or the full sum when showRollResult is on.
    draw({ text: processRoll('Wind //0d6 + 7//') }, undefined, { ...SETTINGS, showRollResult });
    const roll = screen.getByRole('button', { name: /, Message Actions$/ });
    act(() => roll.focus());
    expect(roll.ariaLabel).toContain(heard);
    cleanup();
  }
});

test('a new day is named, and a run has one head', () => {
  const before = write({ sTime: new Date(2026, 0, 1, 12) });
  expect(read(draw({}, before))).toMatch(/2026.*Zund/);
  // Same sender and same day as the row above: the head falls away and the text is all that is
  // left.
  expect(read(draw({}, write()))).toBe('Hello');
  expect(read(draw({}, undefined))).not.toMatch(/2026/);
});

// The last column holds the arguments expected by navigate; an empty list means that the head must
// not be a button.
test.each<[string, Partial<ChatRow>, unknown[]]>([
  [
    'a user',
    {},
    ['USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId: ZUND_BOT_USER_ID } }],
  ],
  [
    'a character',
    { character: 'hero' },
    ['CHARACTER_STACK', { screen: 'CHARACTER', params: { characterId: 'hero', campaignId: 'c1' } }],
  ],
  ['one that nobody plays, to a player', { character: 'beast' }, []],
  [
    'one that nobody plays, to the owner',
    { character: 'beast', campaignId: 'c2' },
    ['CHARACTER_STACK', { screen: 'CHARACTER', params: { characterId: 'beast', campaignId: 'c2' } }],
  ],
  ['a deleted character', { character: 'ghost', campaignId: 'c2' }, []],
])('the head of %s leads to who speaks, or is no button', async (_, row, destination) => {
  // The mock is shared by all cases, so calls from the case before must be forgotten.
  opened.mockClear();
  draw(row);
  if (!destination.length) {
    // The campaign is read asynchronously, so the head may need a moment to settle. After that,
    // the time must not stand inside anything that takes the focus either.
    await waitFor(() => expect(screen.queryByRole('button', { name: /\d PM$/ })).toBeNull());
    expect(screen.getByText(/\d PM$/).closest('[tabindex="0"]')).toBeNull();
    return;
  }
  fireEvent.click(await screen.findByRole('button', { name: /\d PM$/ }));
  // Navigation waits for an animation frame and a read of the campaign. Comparing the whole list
  // of calls also proves that there was exactly one.
  await waitFor(() => expect(opened.mock.calls).toEqual([destination]));
});

test.each([
  ['a player', 'c1', ['Hero']],
  ['the owner', 'c2', ['Beast', 'Hero']],
])(
  'the beginning of a campaign shows %s the characters that they may know of',
  async (_, campaignId, names) => {
    draw({ system: 'NO_MORE_MESSAGES', campaignId });
    // Hero is known to both roles, so its button tells that the characters have loaded before the
    // others are looked for.
    await screen.findByRole('button', { name: 'Hero' });
    // Ghost is asked for too, though neither role may see it. The filter keeps this order, so the
    // expected names must follow it.
    const known = ['Beast', 'Ghost', 'Hero'].filter(name => screen.queryByRole('button', { name }));
    expect(known).toEqual(names);
  },
);

test('a player who has a character is not told to wait for one', async () => {
  // The same owner and members as in c1, but here hero is played by the current user.
  const characters = { hero: { name: 'Hero', players: { me: true } } };
  await deviceDb.db.set('campaigns', 'c4', { owner: 'ann', membersArray: ['ann', 'me'], characters });
  draw({ system: 'NO_MORE_MESSAGES', campaignId: 'c1' });
  await screen.findByText(/As soon as the GM has given you a character/);
  cleanup();
  draw({ system: 'NO_MORE_MESSAGES', campaignId: 'c4' });
  await screen.findByText(/You can choose your character/);
});

test('who is greeted stays the same while a popup stands over the chat', () => {
  setSyncData(ROUTE_SELECTED_CAMPAIGN, getPrivateChatId('me', ZUND_BOT_USER_ID));
  const row = draw({ system: 'NEW_CONTACT' });
  expect(read(row)).toMatch(/with Zund\./);
  // Clears the selected chat while the row stays mounted; the greeting must not lose its name.
  act(() => clearSyncData(ROUTE_SELECTED_CAMPAIGN));
  expect(read(row)).toMatch(/with Zund\./);
});

const PICTURE = 'data:image/png;base64,AA==';

test('a picture opens in the viewer', () => {
  draw({ media: PICTURE, mediaType: 0 });
  fireEvent.click(screen.getByRole('button', { name: 'Picture' }));
  // The click hands the picture over through the shared sync data, so no viewer has to be rendered
  // here.
  expect(getSyncData(IMAGE_VIEWER_PROPS)).toMatchObject({
    source: { uri: PICTURE },
    imageInfo: { key: 'm1' },
  });
});

const OTHERS = ['Report Message', 'View User Profile'];
// The titles are compared in order. A picture has mediaType 0, which is falsy, so this case also
// guards the check of its type against a mere truth test. Campaign c1 gives hero to ann, which is
// why an own message in that voice can no longer be changed.
test.each<[string, Partial<ChatRow>, string[]]>([
  ['of another', { player: 'ann' }, ['Copy Text', ...OTHERS]],
  ['of the bot', {}, ['Copy Text']],
  ['own', { player: 'me' }, ['Copy Text', 'Edit Message', 'Delete Message']],
  ['own picture', { player: 'me', media: 'a/b/c', mediaType: 0 }, ['Edit Message', 'Delete Message']],
  ['own, not sent yet', { player: 'me', status: 0 }, ['Copy Text']],
  ['own with a roll', { player: 'me', origText: '//d20//' }, ['Copy Text', 'Copy Original Text']],
  ['own in a voice that is no longer theirs', { player: 'me', character: 'hero' }, ['Copy Text']],
  [
    'of a member, to the owner',
    { player: 'ann', campaignId: 'c2' },
    ['Copy Text', ...OTHERS, 'Delete Member Message'],
  ],
  ['of a campaign that is gone', { player: 'me', campaignId: 'c3' }, ['Copy Text']],
])('what can be done with a message %s', async (_, row, titles) => {
  const options = await getMessageOptions(write(row) as Parameters<typeof getMessageOptions>[0], t);
  expect(options.map(({ title }) => title)).toEqual(titles);
});

test.each<[string, Partial<ChatRow>, string]>([
  [
    'text',
    { serverData: { text: 'Hello' } },
    'You can no longer speak as this character. Copy the text to send it as yourself.',
  ],
  [
    'picture',
    { text: '', media: PICTURE, mediaType: 0, serverData: { media: PICTURE } },
    'You can no longer speak as this character.',
  ],
])('why a %s in a lost voice was not sent, and only what can be done with it', async (_, row, told) => {
  draw({ player: 'me', status: 2, character: 'hero', ...row });
  // The press only queues a dialog; this root is what draws it.
  render(<SelectRoot />);
  fireEvent.click(screen.getByRole('button', { name: 'Error sending message' }));
  await screen.findByText(told);
  // The copy option must be there exactly when the explanation speaks of copying.
  expect(!!screen.queryByText('Copy Text')).toBe(told.includes('Copy'));
  // The queue outlives the rendered page, so an open dialog would otherwise reach the next case.
  resetModalQueue();
});

test('a row is drawn anew only when it looks different', () => {
  const props = { currentMessage: write(), previousMessage: write({ key: 'm0' }), chatSettings: SETTINGS };
  const isSame = (changes: Partial<typeof props>) => checkDrawsAlike(props, { ...props, ...changes });
  // The fields read and serverAt do not show, and equal settings in a new object count as the
  // same.
  expect(isSame({ currentMessage: write({ read: 1, serverAt: 5 }), chatSettings: { ...SETTINGS } })).toBe(
    true,
  );
  // The text of the row above has no effect on this row, but its player has: that decides whether
  // a new head is needed.
  expect(isSame({ previousMessage: write({ key: 'm0', text: 'Edited', change: 1 }) })).toBe(true);
  expect(isSame({ currentMessage: write({ text: 'Edited' }) })).toBe(false);
  expect(isSame({ previousMessage: write({ player: 'ann' }) })).toBe(false);
  expect(isSame({ chatSettings: { ...SETTINGS, showRollResult: true } })).toBe(false);
});
