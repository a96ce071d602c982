import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { registerHost } from '../../core/host';
import { t } from '../../i18n';
import { clipboard } from '../../platform/clipboard';
import { BadgeCounter } from './BadgeCounter';
import { Button } from './Button';
import { Checkbox } from './Checkbox';
import { copyTextToClipboard } from './copyTextToClipboard';
import { FastImage } from './FastImage';
import { HtmlRender } from './HtmlRender';
import { chooseWithArrows } from './keys';
import { ListItem } from './ListItem';
import { FlatList } from './lists';
import { MenuItem, OverflowMenu } from './Menu';
import { PageIndicator } from './PageIndicator';
import { RowWalk } from './RowWalk';
import { Text } from './Text';
import { TouchableOpacity } from './Touchable';
import { typeAhead } from './typeAhead';
import { View } from './View';
import { TEXT_ROW, walkRows } from './walkRows';

test.each([
  ['one<br>two', 'one\ntwo'],
  ['<b>so <i>bold</i></b> &amp; <i>&lt;3</i>', 'so bold & &lt;3'],
  ['<u>under</u> one', 'under one'],
  ['a <b>lone tag', 'a <b>lone tag'],
  ['<code>2d6</code> 1 < 2', '2d6 1 < 2'],
  ['<code>2d8r&lt;=2</code>', '2d8r<=2'],
])('the tagged text %s reads %s', (tagged, read) => {
  const { container } = render(<HtmlRender>{tagged}</HtmlRender>);
  expect(container.textContent).toBe(read);
});

test('a badge counts up to its maximum, and shows nothing for nothing', () => {
  const read = (badge: React.ReactElement) => render(badge).container.textContent;
  expect(read(<BadgeCounter counter={0} max={9} />)).toBe('');
  expect(read(<BadgeCounter counter={9} max={9} />)).toBe('9');
  expect(read(<BadgeCounter counter={10} max={9} />)).toBe('9+');
  expect(read(<BadgeCounter counter={0} indefinite />)).toBe('•');
});

test('what has no handler is no button, and what waits or is disabled does not answer', () => {
  const press = vi.fn();
  render(
    <>
      <TouchableOpacity>
        <Text>plain</Text>
      </TouchableOpacity>
      <TouchableOpacity onPress={press} disabled accessibilityLabel="disabled" />
      <Button onPress={press} loading>
        waiting
      </Button>
      <ListItem title="row" onPress={press} />
    </>,
  );
  expect(screen.getAllByRole('button')).toHaveLength(3);
  for (const button of screen.getAllByRole('button')) fireEvent.click(button);
  expect(press).toHaveBeenCalledOnce();
});

test('a link leads on by Enter, within a text and as a button', () => {
  const [read, open] = [vi.fn(), vi.fn()];
  render(
    <>
      <Text>
        By the{' '}
        <Text accessibilityRole="link" onPress={read}>
          terms
        </Text>
      </Text>
      <Button accessibilityRole="link" onPress={open}>
        outbox
      </Button>
    </>,
  );
  for (const link of screen.getAllByRole('link')) {
    fireEvent.keyDown(link, { key: 'Enter' });
    fireEvent.keyUp(link, { key: 'Enter' });
  }
  expect(read).toHaveBeenCalledOnce();
  expect(open).toHaveBeenCalledOnce();
});

test('arrows choose among radio buttons, past the end from the start', () => {
  const choose = vi.fn();
  render(
    <View {...chooseWithArrows}>
      {['red', 'green'].map(color => (
        <TouchableOpacity key={color} role="radio" accessibilityLabel={color} onPress={() => choose(color)} />
      ))}
    </View>,
  );
  fireEvent.keyDown(screen.getByRole('radio', { name: 'red' }), { key: 'ArrowRight' });
  fireEvent.keyDown(screen.getByRole('radio', { name: 'green' }), { key: 'ArrowRight' });
  expect(choose.mock.calls).toEqual([['green'], ['red']]);
});

test('a pick in a menu runs its own action and closes the menu', () => {
  const [edit, close, select] = [vi.fn(), vi.fn(), vi.fn()];
  const menu = (onSelect?: typeof select) => (
    <OverflowMenu visible anchor={() => null} onBackdropPress={close} onSelect={onSelect}>
      {null}
      <MenuItem title="Copy" />
      <MenuItem title="Edit" onPress={edit} />
    </OverflowMenu>
  );
  const { rerender } = render(menu());
  fireEvent.click(screen.getByText('Edit'));
  expect([edit.mock.calls.length, close.mock.calls.length]).toEqual([1, 1]);
  rerender(menu(select));
  fireEvent.click(screen.getByText('Edit'));
  expect(select).toHaveBeenCalledWith({ row: 1, section: undefined });
  expect(close).toHaveBeenCalledOnce();
});

test('page dots report only what was pressed', () => {
  const report = vi.fn();
  const { rerender } = render(<PageIndicator length={3} activeIndex={0} onActiveIndexChange={report} />);
  fireEvent.click(screen.getByRole('button', { name: '3' }));
  rerender(<PageIndicator length={3} activeIndex={2} onActiveIndexChange={report} />);
  rerender(<PageIndicator length={3} activeIndex={1} onActiveIndexChange={report} />);
  expect(report.mock.calls).toEqual([[2, true]]);
});

test('a record that cannot be drawn takes only its row, until it is another', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const Row = ({ name }: { name?: string }) => <Text>{name!.toUpperCase()}</Text>;
  const drawList = (...names: (string | undefined)[]) => (
    <FlatList
      data={names.map((name, key) => ({ name, key }))}
      renderItem={({ item }) => <Row name={item.name} />}
    />
  );
  const { container, rerender } = render(drawList('one', undefined, 'three'));
  expect(container.textContent).toBe(`ONE${t('client:template.errors.row')}THREE`);
  rerender(drawList('one', 'two', 'three'));
  expect(container.textContent).toBe('ONETWOTHREE');
  vi.restoreAllMocks();
});

test.each([
  ['follows what stands there', [2, 2], ['d', 'Shift', '+', '7', 'Backspace', 'Enter', '6'], '10d+6'],
  ['replaces what was selected', [0, 2], ['d', '6'], 'd6'],
  ['is dropped when something else is pressed', [0, 2], ['d', 'press'], '10'],
  ['is dropped with Escape', [0, 2], ['d', 'Escape'], '10'],
] as const)('what is typed before its field is there %s', async (_, [start, end], keys, text) => {
  render(
    <>
      <input
        aria-label="Closed"
        readOnly
        defaultValue="10"
        onKeyDown={event => typeAhead(event.nativeEvent)}
      />
      <input aria-label="Open" defaultValue="10" />
    </>,
  );
  const closed = screen.getByRole<HTMLInputElement>('textbox', { name: 'Closed' });
  const open = screen.getByRole<HTMLInputElement>('textbox', { name: 'Open' });
  open.setSelectionRange(2, 2);
  closed.setSelectionRange(start, end);
  for (const key of keys.slice(0, -1)) fireEvent.keyDown(closed, { key });
  const last = keys.at(-1) ?? '';
  if (last === 'press') fireEvent.pointerDown(open);
  open.focus();
  // The last key comes when the field has the focus, and not yet the earlier ones.
  if (last !== 'press') fireEvent.keyDown(open, { key: last });
  await new Promise(resolve => setTimeout(resolve));
  expect(open.value).toBe(text);
});

test('only a text that was copied is called copied', async () => {
  const toast = vi.fn();
  registerHost({ toast });
  const write = vi.spyOn(clipboard, 'write').mockRejectedValueOnce(new Error('refused')).mockResolvedValue();
  copyTextToClipboard('a');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledTimes(1));
  copyTextToClipboard('b');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledTimes(2));
  expect(toast.mock.calls.map(([kind]) => kind)).toEqual(['error', 'info']);
  write.mockRestore();
  registerHost({ toast: () => undefined });
});

test('what is there for the pointer alone takes no stop of the tab key', () => {
  const { container } = render(
    <>
      <TouchableOpacity aria-hidden focusable={false} onPress={() => undefined} />
      <Checkbox aria-hidden />
    </>,
  );
  expect(
    Array.from(container.querySelectorAll<HTMLElement>('[tabindex]'), ({ tabIndex }) => tabIndex),
  ).toEqual([-1]);
});

test('a picture that failed is fetched again with the next network', () => {
  const fetched: HTMLImageElement[] = [];
  const load = vi.spyOn(window, 'Image').mockImplementation(function load() {
    const picture = document.createElement('img');
    fetched.push(picture);
    return picture;
  });
  const fail = vi.fn();
  render(<FastImage source={{ uri: 'https://example.org/b.png' }} onError={fail} />);
  fireEvent(window, new Event('online'));
  expect(fetched).toHaveLength(1);
  if (fetched[0]) fireEvent.error(fetched[0]);
  expect(fail).toHaveBeenCalledOnce();
  fireEvent(window, new Event('online'));
  expect(fetched).toHaveLength(2);
  load.mockRestore();
});

test('no news moves a row that is being pressed', async () => {
  const draw = (...names: string[]) => (
    <RowWalk name="Chats">
      {names.map(name => (
        <Text key={name}>{name}</Text>
      ))}
    </RowWalk>
  );
  const { container, rerender } = render(draw('Attic', 'Cellar'));
  fireEvent.pointerDown(screen.getByText('Attic'));
  rerender(draw('Cellar', 'Attic'));
  fireEvent.pointerUp(screen.getByText('Attic'));
  expect(container.textContent).toBe('AtticCellar');
  await expect.poll(() => container.textContent).toBe('CellarAttic');
});

test('a key presses nothing out of sight, and the space bar still turns pages from a text or a link', () => {
  render(
    <div role="log" style={{ overflowY: 'auto' }}>
      <div {...walkRows}>
        <div data-row={TEXT_ROW} role="listitem" tabIndex={-1} />
        <div data-row="">
          <button type="button" />
          <a href="#map">map</a>
        </div>
      </div>
    </div>,
  );
  // Nothing has a place here: no row is within what scrolls.
  Object.defineProperty(screen.getByRole('log'), 'scrollHeight', { value: 1 });
  const arrives = (role: string, key: string) => {
    screen.getByRole(role).focus();
    return fireEvent.keyDown(screen.getByRole(role), { key });
  };
  const answers = ['listitem', 'link', 'button'].map(role => [arrives(role, ' '), arrives(role, 'Enter')]);
  expect(answers).toEqual([
    [true, true],
    [true, false],
    [false, false],
  ]);
});
