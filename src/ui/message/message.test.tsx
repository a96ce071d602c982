import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeAll, expect, test, vi } from 'vitest';
import buildConfig from '../../core/env';
import { store } from '../../core/store';
import { i18n } from '../../i18n';
import { processRoll } from '../../messaging/dice/rollMarkup';
import { prepareText } from '../../messaging/text/escaping';
import { opener } from '../../platform/opener';
import { MessageParsed, type MessageParsedProps } from '.';

beforeAll(() => i18n.init());

const draw = (text: string, props?: MessageParsedProps) =>
  render(
    <Provider store={store}>
      <MessageParsed text={processRoll(prepareText(text))} {...props} />
    </Provider>,
  ).container;
const read = (element: Element | null) => element?.textContent?.replaceAll('\u00a0', ' ');

test('a roll shows its result, and when pressed all of it', () => {
  expect(read(draw('I hit //0d6 + 7//!'))).toBe('I hit 🎲 7!');
  const pill = screen.getByRole('button');
  fireEvent.click(pill);
  expect(read(screen.getByRole('dialog'))).toBe('🎲 0d6 + 7 → [] + 7 → 7');
  expect(pill.getAttribute('aria-expanded')).toBe('true');
  fireEvent.keyUp(document.body, { key: 'Escape' });
  expect(pill.getAttribute('aria-expanded')).toBe('false');
});

test.each<[MessageParsedProps, string, buttons: number]>([
  [{ disableEvents: true }, '🎲 1 Success', 0],
  [{ showRollResult: true }, '🎲 1>0 → 1 > 0 → 1 success', 0],
  [{ dice: true }, '🎲 1 Success', 1],
])('with %o a roll opens nothing', (props, shown, buttons) => {
  expect(read(draw('//1>0//', props))).toBe(shown);
  const pills = screen.queryAllByRole('button');
  expect(pills).toHaveLength(buttons);
  for (const pill of pills) fireEvent.click(pill);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('mentions show who is meant', () => {
  expect(read(draw('[@P|dedavuv], [@GM] and [@O]'))).toBe('Zund, GM and "Unknown Mention"');
});

test('links leave the app, but for invitations behind a short link', async () => {
  const open = vi.spyOn(opener, 'open').mockResolvedValue();
  const fetched = vi
    .spyOn(globalThis, 'fetch')
    .mockResolvedValue({ url: 'https://example.org/inviteByLink/abc' } as Response);
  const { DEEP_LINK } = buildConfig;
  buildConfig.DEEP_LINK = 'go.example.org';
  try {
    draw('https://go.example.org/x www.example.org/?a=1&b=2 ann@example.org +49 30 1234567');
    for (const link of screen.getAllByRole('link')) fireEvent.click(link);
    await waitFor(() => expect(open).toHaveBeenCalledTimes(3));
    // The client of the cloud may ask for its settings meanwhile.
    const resolved = fetched.mock.calls.filter(([, options]) => options?.method === 'HEAD');
    expect(resolved.map(([address]) => address)).toEqual(['https://go.example.org/x']);
    expect(open.mock.calls.map(([address]) => address).toSorted()).toEqual([
      'https://www.example.org/?a=1&b=2',
      'mailto:ann@example.org',
      'tel:+49 30 1234567',
    ]);
  } finally {
    buildConfig.DEEP_LINK = DEEP_LINK;
    vi.restoreAllMocks();
  }
});
