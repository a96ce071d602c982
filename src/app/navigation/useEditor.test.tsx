/*
 * Runs `useEditor` in a real form inside a stack navigator with dialogs, and checks what reaches
 * `save`, which screen shows and what the user is asked or told. `open` draws the app, goes from
 * the home screen to the editor and returns the mocked `save`. It also sets `deliver`, through
 * which a test plays somebody else changing the record, so `open` has to be awaited first. Several
 * tests hold a save open with a promise and end it through `finish`, to look at what happens in
 * between.
 */
import { act, cleanup, createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { presence } from '../../core/validate';
import { i18n, t } from '../../i18n';
import { Form } from '../../ui/form';
import { Button } from '../../ui/kit/Button';
import { DialogRoots, resetModalQueue } from '../../ui/modal';
import { getNavigation, isReadyRef, NavigationContainer, navigate } from './container';
import { createStackNavigator } from './createStackNavigator';
import { useEditor } from './useEditor';

const { Navigator, Screen } = createStackNavigator();
/**
 * The provider draws its children only once it knows the insets, so they are given up front.
 */
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

interface Person {
  name: string;
  motto: string;
}
/**
 * Any of these takes the place of what `open` passes by default, as they are spread last.
 */
type Options = Partial<Parameters<typeof useEditor<Person>>[0]>;

/**
 * Merges the change into the record and draws again. With `{}` the same fields come once more in a
 * new object, which must not pass for a change.
 */
let deliver: (stored: Partial<Person>) => void;

/** An editor of a record that the test changes, opened from a home screen. */
const open = async (options: Options = {}) => {
  let record: Person = { name: 'Anna', motto: '' };
  // Resolves to undefined, which counts as saved: only false or a rejection keeps the screen as it
  // is.
  const save = vi.fn(async (_values: Person, _edited: Partial<Person>): Promise<unknown> => undefined);
  // Made once for each `open` and not in `draw`: a new component type at each redraw would mount
  // the editor anew and lose the typed text.
  const Editor = () => {
    const editor = useEditor({
      context: 'test',
      stored: { ...record },
      rules: { name: { presence } },
      save,
      ...options,
    });
    return (
      <Form {...editor}>
        <Form.Input field="name" label="Name" />
        <Form.Input field="motto" label="Motto" submit />
      </Form>
    );
  };
  const draw = () => (
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <Navigator>
          <Screen name="HOME">{() => <Button onPress={() => navigate('SETTINGS')}>Open</Button>}</Screen>
          <Screen name="SETTINGS">{() => <Editor />}</Screen>
          <Screen name="CONTACT_US">{() => null}</Screen>
        </Navigator>
        <DialogRoots />
      </NavigationContainer>
    </SafeAreaProvider>
  );
  const { rerender } = render(draw());
  deliver = change => {
    record = { ...record, ...change };
    rerender(draw());
  };
  act(() => void navigate('SETTINGS'));
  await screen.findByLabelText('Name');
  return save;
};

const getInput = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const type = (name: string, value: string) => fireEvent.change(getInput(name), { target: { value } });
/**
 * Waits for the button, so it also serves for dialogs that open late.
 */
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
const pressSave = () => press(t('shared:common.save').toUpperCase());
const goBack = () => act(() => getNavigation()?.goBack());
const getRoute = () => getNavigation()?.getCurrentRoute()?.name;
const asked = () => screen.queryByText(t('client:template.unsavedChanges.title'));

beforeEach(async () => {
  await i18n.init({ lng: 'en' });
  // The address and the ref outlive a test, so both are put back before the next.
  window.history.replaceState(null, '', '/');
  isReadyRef.current = undefined;
});
afterEach(() => {
  cleanup();
  resetModalQueue();
});

test('saves once, with what was edited, and goes back', async () => {
  const save = await open();
  let finish = () => {};
  save.mockReturnValueOnce(
    new Promise<void>(resolve => {
      // The promise runs this at once, so `finish` is the real one before anything is saved.
      finish = resolve;
    }),
  );
  type('Motto', 'On we go');
  await pressSave();
  // Enter in the last field submits too. It comes while the first save is still running and must
  // not start a second.
  fireEvent.keyDown(getInput('Motto'), { key: 'Enter' });
  expect(save.mock.calls).toEqual([[{ name: 'Anna', motto: 'On we go' }, { motto: 'On we go' }]]);
  // Who leaves at once is asked only when the save takes long, and no longer than it does.
  goBack();
  expect([getRoute(), asked()]).toEqual(['SETTINGS', null]);
  await screen.findByText(t('client:template.unsavedChanges.title'));
  // Nobody answers the question here: the end of the save takes it away and leaves.
  await act(async () => finish());
  expect(getRoute()).toBe('HOME');
  await waitFor(() => expect(asked()).toBeNull());
});

test('a key that saves and is pressed twice does not open the editor again', async () => {
  await open();
  goBack();
  /** Says whether the key gets there. */
  const pressKey = (target: HTMLElement, key: string, timeStamp: number, repeat = false) => {
    const event = createEvent.keyDown(target, { key, repeat });
    // An event's own time stamp is read-only, hence the property defined over it.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    const hear = vi.fn();
    // Listens on the target itself, so a key that is stopped on its way down to it is not heard.
    target.addEventListener('keydown', hear, { once: true });
    fireEvent(target, event);
    return hear.mock.calls.length > 0;
  };
  // The starts lie four seconds apart, so that the first key's round cannot reach into the
  // second's.
  for (const [start, key] of [
    [1000, 'Enter'],
    [5000, ' '],
  ] as const) {
    const opener = await screen.findByRole('button', { name: 'Open' });
    opener.focus();
    fireEvent.click(opener);
    const save = await screen.findByRole('button', { name: t('shared:common.save').toUpperCase() });
    type('Motto', `At ${start}`);
    // Another key just before the one that saves, which must not be taken for it.
    pressKey(getInput('Motto'), 'Tab', start - 100);
    pressKey(save, key, start);
    // A key event that is fired by hand brings no click with it, as a browser's would.
    fireEvent.click(save);
    await waitFor(() => expect(document.activeElement).toBe(opener));
    expect(pressKey(opener, key, start + 250)).toBe(false);
    // Also while it is held down.
    expect(pressKey(opener, key, start + 900, true)).toBe(false);
    // For Enter this is 2000, a fresh press only 100 ms after the held one at 1900: holding the
    // key must not prolong the wait.
    expect(pressKey(opener, key, start + 1000)).toBe(true);
  }
});

test('a refused save keeps the text and the guard, and leads to the field that is refused', async () => {
  const save = await open();
  // An empty name breaks the `presence` rule, so `onSubmit` is not reached.
  type('Name', '');
  await pressSave();
  expect(save).not.toHaveBeenCalled();
  expect(document.activeElement).toBe(getInput('Name'));

  // Also from the question, which gives the focus back to where it was asked.
  act(() => getInput('Motto').focus());
  goBack();
  await press(t('client:template.unsavedChanges.save'));
  await waitFor(() => expect(asked()).toBeNull());
  expect(document.activeElement).toBe(getInput('Name'));

  type('Name', 'Ben');
  save.mockRejectedValueOnce(new Error('refused'));
  goBack();
  await press(t('client:template.unsavedChanges.save'));
  // The first call of all: neither attempt with the empty name got as far as `save`.
  await waitFor(() => expect(save).toHaveBeenCalledTimes(1));
  await waitFor(() => expect(asked()).toBeNull());
  expect(getInput('Name').value).toBe('Ben');

  // The rejected save returned before `setSaved` and `release`, so the guard still stands.
  goBack();
  expect(getRoute()).toBe('SETTINGS');
  await press(t('client:template.unsavedChanges.discard'));
  await waitFor(() => expect(getRoute()).toBe('HOME'));
});

test.each([
  ['the screen was left without it', 'SETTINGS'],
  ['another was opened over it', 'CONTACT_US'],
] as const)('a save that was asked for by leaving ends late, when %s', async (_, next) => {
  const save = await open();
  let finish = () => {};
  save.mockReturnValueOnce(
    new Promise<void>(resolve => {
      finish = resolve;
    }),
  );
  type('Motto', 'Slow');
  goBack();
  await press(t('client:template.unsavedChanges.save'));
  await waitFor(() => expect(save).toHaveBeenCalled());
  if (next === 'SETTINGS') {
    // The first save still runs while its screen is discarded. The editor opened next is a new
    // one, which the old save must not close.
    goBack();
    await press(t('client:template.unsavedChanges.discard'));
    await waitFor(() => expect(getRoute()).toBe('HOME'));
  }
  act(() => void navigate(next));
  expect(getRoute()).toBe(next);
  // `onSubmit` runs to its end even when its editor is gone or covered, and calls the leaving it
  // was given.
  await act(async () => finish());
  expect(getRoute()).toBe(next);
});

test('who replaces a newer change replaces nothing that came while they were asked', async () => {
  const save = await open();
  type('Motto', 'Mine');
  deliver({ motto: 'Theirs' });
  await pressSave();
  await screen.findByText(/Theirs/);
  // Arrives while the question is open. `onSubmit` reads the latest values after the answer, so
  // the name goes out as "Anna B" and not as the "Anna" it was submitted with.
  deliver({ name: 'Anna B' });
  await press(t('client:template.changedMeanwhile.replace'));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(1));
  expect(save.mock.calls).toEqual([[{ name: 'Anna B', motto: 'Mine' }, { motto: 'Mine' }]]);
});

test('what others change in an untouched field is told once, and is replaced unasked only after there was time to notice', async () => {
  // Saving leads nowhere here, so that one editor goes through several rounds.
  const save = await open({ onSaved: () => undefined });
  const told: (string | null)[] = [];
  const listen = (changes: MutationRecord[]) => {
    // What was said stands there for a moment only.
    const lines = changes.filter(({ target }) => (target as Element).matches('body > [aria-live]'));
    told.push(...lines.flatMap(({ addedNodes }) => Array.from(addedNodes, line => line.textContent)));
  };
  const observer = new MutationObserver(listen);
  observer.observe(document.body, { childList: true, subtree: true });
  onTestFinished(() => observer.disconnect());
  const getTold = () => {
    // An observer reports later; taking its waiting records lets the test read at once, and none
    // is counted twice.
    listen(observer.takeRecords());
    return told;
  };
  const message = t('client:template.changedMeanwhile.message');
  const motto = getInput('Motto');
  act(() => motto.focus());
  // However slow this machine is, no time passes here.
  vi.useFakeTimers();
  deliver({ motto: 'New' });
  deliver({});
  // The timer for `NOTICED` was set on the fake clock and never fires now. The change stays
  // unseen, so the save below asks.
  vi.useRealTimers();
  expect(getTold()).toEqual([`${message} New`]);
  // The next letter does not come behind it.
  expect([motto.selectionStart, motto.selectionEnd]).toEqual([0, 3]);
  type('Motto', 'Mine');
  await pressSave();
  await press(t('client:template.changedMeanwhile.replace'));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(1));
  // One's own change comes back.
  deliver({ motto: 'Mine' });
  expect(getTold()).toHaveLength(1);

  vi.useFakeTimers();
  deliver({ motto: 'Newer' });
  // Ten seconds are more than the five of `NOTICED`, so the change counts as seen and the next
  // save goes through with no question to answer.
  act(() => void vi.advanceTimersByTime(10_000));
  vi.useRealTimers();
  type('Motto', 'Mine again');
  await pressSave();
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2));

  // Who was on a screen above is told when they come back.
  const count = getTold().length;
  act(() => void navigate('CONTACT_US'));
  deliver({ motto: 'Newest' });
  // Without the focus the effect stops before it speaks; the focus coming back runs it again.
  expect(getTold()).toHaveLength(count);
  goBack();
  await waitFor(() => expect(getTold().slice(count)).toEqual([`${message} Newest`]));
});

test('typed text outlives every delivery of the record, and the other fields follow it', async () => {
  const save = await open({ onSaved: () => undefined });
  const getTexts = () => [getInput('Name').value, getInput('Motto').value];
  type('Motto', 'Mine');
  deliver({ name: 'Anna B', motto: 'Theirs' });
  expect(getTexts()).toEqual(['Anna B', 'Mine']);

  // The record still holds the old text when the call has ended, and goes on typing meanwhile.
  let finish = () => {};
  // Stays in store until `save` is really called: the attempt that is cancelled below does not use
  // it up.
  save.mockReturnValueOnce(
    new Promise<void>(resolve => {
      finish = resolve;
    }),
  );
  // Nobody replaces unseen what somebody else has saved. Who has seen it is not asked again.
  await pressSave();
  await screen.findByText(/Theirs/);
  await press(t('shared:common.cancel'));
  await waitFor(() => expect(screen.queryByText(/Theirs/)).toBeNull());
  expect(save).not.toHaveBeenCalled();
  // The change was noted as seen before the question was put, so even a cancelled one is not
  // repeated.
  await pressSave();
  expect(save).toHaveBeenCalledTimes(1);
  // An edit during the save: the count of edits has moved and the values differ from what was
  // sent, so the editor stays and keeps its guard.
  type('Name', 'Anna C');
  await act(async () => finish());
  deliver({});
  expect(getTexts()).toEqual(['Anna C', 'Mine']);
  goBack();
  await screen.findByText(t('client:template.unsavedChanges.title'));
  await press(t('shared:common.cancel'));

  // Saved and still on the screen, the fields follow once more.
  await pressSave();
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2));
  // The record catches up with what was saved; only the change after it is somebody else's.
  deliver({ name: 'Anna C', motto: 'Mine' });
  deliver({ name: 'Elsewhere' });
  expect(getTexts()).toEqual(['Elsewhere', 'Mine']);
  goBack();
  expect(getRoute()).toBe('HOME');
});
