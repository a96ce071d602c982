/*
 * Draws the dialog roots and drives them by clicks and keys, to check that confirmations, choices
 * and the loading cover take turns on one queue. Most steps make their requests inside act, wait
 * with seeOnly for the dialog whose turn it is, and answer it so that the next one can come. The
 * queue belongs to the module and outlasts a test, so it is reset after each one.
 */
import { act, cleanup, createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, expect, test, vi } from 'vitest';
import { type TextKey, t } from '../../i18n';
import { confirm, DialogRoots, PadContainer, RawModal, resetModalQueue, select, setAppLoading } from '.';

afterEach(() => {
  cleanup();
  // The reset comes last: unmounting a modal reports its end, which can run a waiting opening and
  // leave the turn taken for the next test.
  resetModalQueue();
});

/**
 * The cast lets plain labels such as 'An hour' go through t as well as text keys.
 */
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name: t(name as TextKey) }));
const seeOnly = async (text: string, ...gone: string[]) => {
  await screen.findByText(text);
  // Only the expected text is waited for; the others must be gone by the moment it is found.
  for (const one of gone) expect(screen.queryByText(one)).toBeNull();
};

test('dialogs asked for in one step, and those that a callback asks for, show one after another', async () => {
  render(<DialogRoots />);
  const onDismiss = vi.fn();
  const choice = { message: 'Mute?', options: [{ text: 'An hour', onSelect: vi.fn() }] };
  let close = () => {};
  act(() => {
    confirm({
      title: 'First',
      onConfirm: () => {
        // Runs once First is answered, so the cover joins the queue behind Second and both choices
        // and shows fifth.
        close = setAppLoading('Working');
      },
    });
    confirm({ title: 'Second', onDismiss });
    select(choice);
    // The same object given twice counts as two requests: the loop below has to answer it two
    // times.
    select(choice);
  });
  await seeOnly('First', 'Second', 'Mute?');
  press('shared:common.ok');
  await seeOnly('Second', 'First');
  const cancel = screen.getByRole('button', { name: t('shared:common.cancel') });
  act(() => {
    fireEvent.click(cancel);
    // Too quick: the dialog has its answer, but still stands.
    fireEvent.click(cancel);
  });
  expect(onDismiss).toHaveBeenCalledTimes(1);
  for (const times of [1, 2]) {
    await seeOnly('Mute?', 'Second');
    press('An hour');
    expect(choice.options[0]?.onSelect).toHaveBeenCalledTimes(times);
  }
  await seeOnly('Working');
  act(close);
  await waitFor(() => expect(screen.queryByText('Working')).toBeNull());
});

test('a loading request that is taken back never holds up the next dialog', async () => {
  render(<DialogRoots />);
  act(() => {
    // The queue is free, so this opening runs at once and is taken back before its modal is drawn.
    // The turn has to come free again for First.
    setAppLoading('Over before it was drawn')();
    // Here First still holds the turn, so the opening waits. When it runs, isWanted is false, it
    // answers false and the queue passes on.
    confirm({ title: 'First', onConfirm: () => setAppLoading('Over before its turn')() });
  });
  await seeOnly('First');
  press('shared:common.ok');
  act(() => void confirm({ title: 'Second' }));
  await seeOnly('Second', 'First');
  expect(screen.queryByText(/^Over/)).toBeNull();
});

test('closing a waiting loading request hides the one on screen', async () => {
  render(<DialogRoots />);
  act(() => void setAppLoading('A'));
  await seeOnly('A');
  // The opening of B still waits behind A, but its function closes the one cover that both share.
  act(() => setAppLoading('B')());
  await waitFor(() => expect(screen.queryByText('A')).toBeNull());
  expect(screen.queryByText('B')).toBeNull();
});

test('requests that nobody can show or close are dropped', async () => {
  // No root is there to draw it, and the turn must still be free when the roots come.
  confirm({ title: 'Without a root' });
  render(<DialogRoots />);
  act(() => {
    // With neither title nor message there is nothing to show, so the turn has to go on to Next.
    confirm({ onConfirm: vi.fn() });
    confirm({ title: 'Next' });
  });
  await seeOnly('Next', 'Without a root');
});

test('a screen that closes with a hidden modal frees the queue, and no question is lost', async () => {
  const view = (withScreen: boolean) => (
    <>
      {withScreen && <RawModal visible={false} />}
      <DialogRoots />
    </>
  );
  const { rerender } = render(view(true));
  act(() => {
    confirm({ title: 'First' });
    confirm({ title: 'Second' });
  });
  await seeOnly('First');
  // The hidden modal goes while First stands, which frees the turn too early for Second. First
  // must stay up, and Second must still follow once First is answered.
  rerender(view(false));
  await seeOnly('First', 'Second');
  press('shared:common.ok');
  await seeOnly('Second', 'First');
});

test('Escape answers with Cancel, never the cover of a call, and a modal taken away while open frees the queue', async () => {
  const onDismiss = vi.fn();
  // Fired on the body, so the answer does not depend on which button has the focus.
  const escape = () => fireEvent.keyUp(document.body, { key: 'Escape' });
  const { rerender } = render(<RawModal visible />);
  await screen.findByRole('dialog');
  // This takes RawModal away while it is visible. Unless its end is reported, 'Delete?' would wait
  // for a turn that never comes.
  rerender(<DialogRoots />);
  let close = () => {};
  act(() => {
    confirm({ title: 'Delete?', destructive: true, onConfirm: vi.fn(), onDismiss });
    select({ message: 'Mute?', options: [], onDismiss });
    close = setAppLoading('Working');
  });
  await seeOnly('Delete?');
  // So that Enter loses nothing.
  const cancel = screen.getByRole('button', { name: t('shared:common.cancel') });
  await waitFor(() => expect(document.activeElement).toBe(cancel));
  escape();
  await seeOnly('Mute?', 'Delete?');
  escape();
  // Both dialogs share the mock, so this is one dismissal for each.
  expect(onDismiss).toHaveBeenCalledTimes(2);
  await seeOnly('Working', 'Mute?');
  escape();
  expect(screen.getByText('Working')).toBeTruthy();
  act(close);
  await waitFor(() => expect(screen.queryByText('Working')).toBeNull());
});

test('a sheet from below ends above the lower bar of the phone', () => {
  render(
    <SafeAreaInsetsContext.Provider value={{ top: 47, bottom: 34, left: 0, right: 0 }}>
      <PadContainer visible onDismiss={vi.fn()}>
        <button type="button">Roll</button>
      </PadContainer>
    </SafeAreaInsetsContext.Provider>,
  );
  // The padding belongs to the element directly around the children: a bottom inset of 34 has to
  // give 34px there.
  const { parentElement } = screen.getByText('Roll');
  expect(parentElement && getComputedStyle(parentElement).paddingBottom).toBe('34px');
});

test('a question asked again while it stands is answered once', async () => {
  render(<DialogRoots />);
  const onDismiss = vi.fn();
  act(() => {
    // Each pass builds a new object, so a repeat can be known only by what it holds, not by
    // identity.
    for (let i = 0; i < 3; i++) confirm({ title: 'Leave?', message: 'For good', onDismiss });
    confirm({ title: 'Another' });
  });
  await seeOnly('Leave?', 'Another');
  press('shared:common.cancel');
  await seeOnly('Another', 'Leave?');
  expect(onDismiss).toHaveBeenCalledOnce();
});

test.each([
  ['an answer', 'shared:common.ok', () => confirm({ message: 'Everybody will see it.' })],
  ['a choice', 'SAVE', () => select({ options: [{ text: 'SAVE', onSelect: () => undefined }] })],
])('the key that has asked for %s does not give it too when it is pressed twice', async (_, name, ask) => {
  render(<DialogRoots />);
  /** Says whether it does anything. */
  const pressEnter = (timeStamp: number) => {
    const target = document.activeElement!;
    const event = createEvent.keyDown(target, { key: 'Enter' });
    // An event's own timeStamp is read-only, so a property on the event hides it. That sets the
    // time between presses without waiting for it.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    // fireEvent gives false when a handler has prevented the default, which here means that the
    // key is held back.
    return fireEvent(target, event);
  };
  expect(pressEnter(1000)).toBe(true);
  act(() => void ask());
  const answer = await screen.findByRole('button', { name: t(name as TextKey) });
  await waitFor(() => expect(document.activeElement).toBe(answer));
  // 300 ms after the first press the answer already has the focus, and the key must still do
  // nothing.
  expect(pressEnter(1300)).toBe(false);
  // 600 ms after the first press, and 300 ms after the one held back, the key counts again.
  expect(pressEnter(1600)).toBe(true);
});
