/*
 * Renders the toolbar with the app's store and works it through DOM events, then looks at the
 * text, the caret, the spoken region and the log of what was sent. A test calls open once, then
 * type and press on the field it returns. The clock is fake, so the pause given to type decides
 * whether the list of completions has caught up before the next key.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { store } from '../../core/store';
import { t } from '../../i18n';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { InputToolbar, type InputToolbarProps, useChatSuggestions } from '.';

// Promises still settle by themselves under the fake clock, so a test that depends on one awaits
// an empty act instead of advancing the time.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const GM: ChatSender = { type: CHAT_SENDER_TYPES.GM, sender: CHAT_SENDER_TYPES.GM };
/**
 * "#h" fits two of these and "#s" one. "Smite 2" shows how a name turns into a marker: #smite-2#.
 * There are no sheet fields, so that button has nothing to offer.
 */
const campaign = {
  macros: {
    a: { name: 'Heal', value: '//d8//' },
    b: { name: 'Hit', value: '//d6//' },
    c: { name: 'Smite 2', value: '//2d8//' },
  },
};

type Given = Partial<InputToolbarProps>;
/**
 * A component of its own, because useChatSuggestions is a hook. What a test gives is spread last
 * and so replaces the defaults.
 */
const Toolbar = (given: Given) => (
  <InputToolbar
    campaignId="c"
    chatSender={GM}
    suggestionsProps={useChatSuggestions({ campaign, options: given.suggestionsOptions })}
    {...given}
  />
);
/**
 * The log keeps the order of events. A test that passes its own onSend gets no 'send' entries.
 */
const open = (given: Given) => {
  const events: unknown[] = [];
  const note = (name: string) => (text: string) => void events.push([name, text]);
  const { container } = render(
    <Provider store={store}>
      <Toolbar onSend={note('send')} {...given} />
    </Provider>,
  );
  const field = screen.getByRole<HTMLTextAreaElement>('textbox');
  act(() => field.focus());
  return { events, note, field, container };
};

/**
 * Replaces the whole text instead of adding to it, and puts the caret at the end. After 300 ms the
 * list is there; with a pause of 0 the next key comes before it.
 */
const type = (field: HTMLTextAreaElement, text: string, pause = 300) => {
  fireEvent.change(field, { target: { value: text } });
  field.setSelectionRange(text.length, text.length);
  fireEvent.select(field);
  act(() => void vi.advanceTimersByTime(pause));
};
/**
 * Returns false when the toolbar used the key and prevented its default, so true means that the
 * key was left alone.
 */
const press = (field: HTMLElement, key: string, more?: object) => fireEvent.keyDown(field, { key, ...more });

it('sends a text once and empties the field, but never one that is empty or too long', () => {
  // "too long" has 8 characters and stays; " hi " has 4 and is sent with its spaces.
  const { events, field } = open({ maxLength: 5 });
  press(field, 'Enter');
  type(field, '  ');
  press(field, 'Enter');
  type(field, 'too long');
  press(field, 'Enter');
  expect(field.value).toBe('too long');
  type(field, ' hi ');
  // The first two are keys of an input method that is still composing a word, and Shift+Enter is
  // not a command: none of them may send.
  press(field, 'Enter', { isComposing: true });
  press(field, 'Enter', { keyCode: 229 });
  press(field, 'Enter', { shiftKey: true });
  expect(events).toEqual([]);
  press(field, 'Enter');
  press(field, 'Enter');
  expect(events).toEqual([['send', ' hi ']]);
  expect(field.value).toBe('');
});

it('gives a text back that could not be sent, before what was typed since', async () => {
  const { field } = open({ onSend: () => Promise.reject(new Error('full')) });
  type(field, 'One');
  press(field, 'Enter');
  expect(field.value).toBe('');
  // Typed before the rejection is handled, as nothing has been awaited since Enter.
  fireEvent.change(field, { target: { value: 'Two' } });
  await act(async () => undefined);
  expect(field.value).toBe('One\nTwo');
});

it('keeps the text after a test run', () => {
  const { events, field } = open({
    clearInputOnSend: false,
    initialValue: 'd20',
    sendButtonProps: { children: 'TEST' },
  });
  fireEvent.click(screen.getByText('TEST'));
  expect(events).toEqual([['send', 'd20']]);
  expect(field.value).toBe('d20');
});

it('offers completions, which the keyboard picks', () => {
  const { events, field } = open({});
  type(field, 'I #h');
  // Looks in the live region alone, since the list shows the same names. The match is loose
  // because a key and a note may stand around the name.
  const hears = (name: string) => screen.getByText(name, { selector: '[aria-live] *', exact: false });
  hears('#heal#');
  press(field, 'ArrowDown');
  hears('#hit#');
  press(field, 'Tab');
  expect(field.value).toBe('I #hit# ');
  // Before the list comes, too.
  for (const pause of [300, 0]) {
    type(field, '#he', pause);
    press(field, 'Enter');
    expect(field.value).toBe('#heal# ');
  }
  type(field, 'Ha! #s');
  press(field, 'Enter');
  expect(field.value).toBe('Ha! #smite-2# ');
  // The closing sign is still missing, so Enter completes the name instead of sending it.
  type(field, '#smite-2');
  press(field, 'Enter');
  expect(field.value).toBe('#smite-2# ');
  // Enter would send it.
  type(field, '#');
  const getMarked = () => document.querySelector('[aria-current]')?.textContent;
  hears('↓: #heal#');
  expect(getMarked()).toBeUndefined();
  expect(press(field, 'Tab')).toBe(true);
  expect(field.value).toBe('#');
  press(field, 'ArrowDown');
  expect(hears('#heal#').textContent).not.toContain('Tab');
  expect(getMarked()).toContain('#heal#');
  press(field, 'Enter');
  expect(field.value).toBe('#heal# ');
  // None of these ends in a name that is begun, so Enter sends them. Taking the last event off the
  // log lets each round check its own.
  for (const finished of ['I #heal#', 'We are #', 'A Q&A', ':D', 'Tom&Flo']) {
    type(field, finished);
    press(field, 'Enter');
    expect(events.pop()).toEqual(['send', finished]);
  }
  // An entry of the list before must not take the place of what was typed since.
  type(field, 'Look: #');
  type(field, 'Look: # they come', 0);
  press(field, 'Enter');
  expect(events.pop()).toEqual(['send', 'Look: # they come']);
  // Tab leaves the text as it is, until a name is begun.
  for (const finished of ['I whisper:', 'Number #', 'I #heal#', 'Q&A']) {
    type(field, finished);
    expect(press(field, 'Tab')).toBe(true);
    expect(field.value).toBe(finished);
  }
  type(field, 'I #s');
  hears('Enter: #smite-2#');
  press(field, 'Tab');
  expect(field.value).toBe('I #smite-2# ');
  type(field, '#');
  // The list for "#" had #heal# first, but Tab must go by what is typed now, which fits #hit#.
  type(field, '#hi', 0);
  press(field, 'Tab');
  expect(field.value).toBe('#hit# ');
  for (const pause of [300, 0]) {
    type(field, '#h', pause);
    press(field, 'Escape');
    // Time for a list that was still on its way: Escape must hold it back as well as close an open
    // one.
    act(() => void vi.advanceTimersByTime(300));
    expect(screen.queryByText('#heal#', { exact: false })).toBeNull();
    press(field, 'Enter');
    expect(events.pop()).toEqual(['send', '#h']);
  }
});

it.each([
  ['I #h', '#heal#', 'I #heal# '],
  ['// 10+ro', 'round', '// 10+round('],
])('takes a completion of %j once, however often it is pressed', (text, command, completed) => {
  const { field } = open({});
  type(field, text);
  // The spoken text stands before the list in the tree, so the last match is the row.
  const entry = screen.getAllByText(command).at(-1)!;
  fireEvent.click(entry);
  // The row may still be on its way out when it is pressed again, and must not insert a second
  // time.
  fireEvent.click(entry);
  expect(field.value).toBe(completed);
});

it('tells of a suggestion and its key once, however one goes on writing', async () => {
  const { field, container } = open({});
  const heard: string[] = [];
  const region = container.querySelector('[aria-live]') as Element;
  // Collects whatever the region says, leaving out the times it is emptied. The observer is called
  // in a microtask, which is why write awaits after typing.
  const observer = new MutationObserver(() => {
    if (region.textContent) heard.push(region.textContent);
  });
  observer.observe(region, { subtree: true, childList: true, characterData: true });
  const write = async (text: string, pause?: number) => {
    type(field, text, pause);
    await act(async () => undefined);
  };
  // The list stays a moment longer than the letters that it was for.
  for (const text of ['/', '// d20 + 4/', '// d20 + 4 /', '// d20 + 4 //', '#', '#h', '#he', '#heal#']) {
    await write(text);
    await write(`${text} and`, 0);
    await write(text, 0);
  }
  observer.disconnect();
  // Eight texts, each continued and taken back, make three announcements. The slashes inside the
  // roll are silent, and from "#h" on the key changes from the arrow to Enter, which is news once.
  expect(heard).toEqual([
    '↓: //',
    expect.stringMatching(/^↓: #heal# /),
    expect.stringMatching(/^Enter: #heal# /),
  ]);
});

it('tells which key takes a dice function, and what it does to who goes through them', () => {
  const { field, container } = open({});
  const hear = () => container.querySelector('[aria-live]')?.textContent;
  // A single letter is sent as it is.
  type(field, '// 10+a');
  expect(hear()).toMatch(/^Tab: and /);
  type(field, '// 10+ab');
  expect(hear()).toBe('Enter: abs  abs(x)');
  press(field, 'ArrowDown');
  // Going to the entry drops the key and adds the description.
  expect(hear()).toBe(`abs  abs(x): ${t('client:rolls.functions.abs')}`);
});

it('types a marker at the caret, and only one', () => {
  const { field } = open({ initialValue: 'ab' });
  field.setSelectionRange(1, 1);
  fireEvent.select(field);
  const macros = screen.getByRole('button', { name: t('client:chat.toolbar.macros') });
  fireEvent.click(macros);
  fireEvent.click(macros);
  // The campaign has no sheet: its sign alone would say nothing.
  fireEvent.click(screen.getByRole('button', { name: t('client:chat.toolbar.sheetFields') }));
  // One marker from two presses, with the caret behind it, and nothing from the sheet button.
  expect([field.value, field.selectionStart]).toEqual(['a#b', 2]);
  expect(screen.getByRole('button', { name: t('client:chat.toolbar.functions') }).ariaDisabled).toBe('true');
});

it('begins a roll before a text that is selected as a whole, and leaves it there', () => {
  const { field } = open({});
  type(field, 'Hello');
  field.select();
  fireEvent.select(field);
  fireEvent.click(screen.getByRole('button', { name: t('client:chat.toolbar.roll') }));
  // The caret stands at 3, right after "// ", and nothing is selected any more.
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['// Hello', 3, 3]);
});

it('gives a roll its end, and takes it back from who ends the roll by hand', () => {
  const { events, field } = open({});
  const roll = screen.getByRole('button', { name: t('client:chat.toolbar.roll') });
  fireEvent.click(roll);
  // The button adds the end too, and the caret waits between the two at 3.
  expect([field.value, field.selectionStart]).toEqual(['//  //', 3]);
  fireEvent.click(roll);
  expect(field.value).toBe('//  //');
  // Changes the value without moving the caret, and returns what the toolbar made of it.
  const write = (value: string) => {
    fireEvent.change(field, { target: { value } });
    return field.value;
  };
  // One slash may be a division, so the added end stays. With the second the user has closed the
  // roll, and the added one goes.
  expect(write('// d20 / //')).toBe('// d20 / //');
  expect(write('// d20 // //')).toBe('// d20 //');
  // Slashes that the user has typed are theirs.
  expect(write('Hit //')).toBe('Hit //');
  // In a roll that is still open the same button ends it.
  type(field, 'Hit // d20');
  fireEvent.click(roll);
  expect(field.value).toBe('Hit // d20// ');
  // An empty roll is none.
  type(field, '');
  fireEvent.click(roll);
  press(field, 'Enter');
  expect([field.value, events]).toEqual(['', []]);
  type(field, 'Hi ');
  fireEvent.click(roll);
  press(field, 'Enter');
  expect([field.value, events]).toEqual(['', [['send', 'Hi ']]]);
});

it('takes back a marker that a button has typed, when its list is left without a choice', () => {
  const { events, field } = open({ initialValue: '// d20+4 //' });
  const openList = () => {
    // Position 8 is right behind the 4, inside the roll.
    field.setSelectionRange(8, 8);
    fireEvent.select(field);
    act(() => void vi.advanceTimersByTime(300));
    fireEvent.click(screen.getByRole('button', { name: t('client:chat.toolbar.functions') }));
    expect(field.value).toBe('// d20+4& //');
  };
  openList();
  act(() => field.blur());
  expect([field.value, field.selectionStart]).toEqual(['// d20+4 //', 8]);
  openList();
  // Enter takes no function here, as none was begun or gone to: the marker goes and the text is
  // sent without it.
  press(field, 'Enter');
  expect(events).toEqual([['send', '// d20+4 //']]);
  // Typed by hand it is the user's.
  type(field, 'Q&');
  act(() => field.blur());
  expect(field.value).toBe('Q&');
  // Also where a button has typed the same before.
  type(field, '');
  fireEvent.click(screen.getByRole('button', { name: t('client:chat.toolbar.macros') }));
  // Emptying the field ends the button's claim, so the same sign typed afterwards stays.
  type(field, '');
  type(field, '#');
  act(() => field.blur());
  expect(field.value).toBe('#');
});

it('tells of each burst of typing', () => {
  const events: string[] = [];
  const { field } = open({
    onTypingStart: text => void events.push(`start ${text}`),
    onTypingEnd: text => void events.push(`end ${text}`),
  });
  type(field, 'a');
  type(field, 'ab');
  act(() => void vi.advanceTimersByTime(3000));
  type(field, 'abc');
  press(field, 'Enter');
  act(() => void vi.advanceTimersByTime(5000));
  // "a" and "ab" are 300 ms apart and make one burst, which ends with its latest text. Sending
  // "abc" closes the second burst without an end, however long one waits.
  expect(events).toEqual(['start a', 'end ab', 'start abc']);
});
