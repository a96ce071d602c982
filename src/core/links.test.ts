import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { device } from '../platform/device';
import { opener } from '../platform/opener';
import { host, registerHost } from './host';
import {
  callTo,
  handleDeepLinkUrl,
  openDiscordLink,
  openTermsLink,
  openUrl,
  openUrlWithConfirmation,
} from './links';
import { logger } from './logger';
import { resetStore, setLocale, store } from './store';

const before = { ...host };
const toast = vi.fn();
const open = vi.spyOn(opener, 'open');

beforeEach(() => {
  registerHost({ toast, translate: (key, values) => `${key} ${Object.values(values ?? {}).join()}` });
  open.mockReset().mockResolvedValue();
});
afterEach(() => {
  registerHost(before);
  toast.mockReset();
  resetStore();
});

it('tells invitations from other links', () => {
  expect(handleDeepLinkUrl('https://zund.example/inviteByLink/abc')).toBe(true);
  expect(handleDeepLinkUrl('https://zund.example/inviteByLink/')).toBe(false);
  expect(handleDeepLinkUrl('https://zund.example/news')).toBe(false);
});

it.each([
  'javascript:alert(1)',
  'java\nscript:alert(1)',
  ' https://example.org',
  'data:text/html,x',
  'file:///etc/passwd',
  'intent://x#Intent;end',
  '/relative',
])('opens nothing for %j, and writes it into no log', async address => {
  logger.clear();
  await openUrl(address);
  expect(open).not.toHaveBeenCalled();
  expect(toast).toHaveBeenCalledWith('error', `client:template.errors.link ${address}`);
  expect(logger.entries).toEqual([]);
});

it('opens pages, mail and calls', async () => {
  await openUrl('HTTPS://example.org/?a=1');
  await openUrl('mailto:ann@example.org');
  await callTo('+5511999');
  expect(open.mock.calls.map(([address]) => address)).toEqual([
    'HTTPS://example.org/?a=1',
    'mailto:ann@example.org',
    'tel:+5511999',
  ]);
  expect(toast).not.toHaveBeenCalled();
});

it('asks first when told to', () => {
  const confirm = vi.fn();
  registerHost({ confirm });
  openUrlWithConfirmation('https://example.org');
  expect(open).not.toHaveBeenCalled();
  expect(confirm).toHaveBeenCalledWith(
    expect.objectContaining({ title: 'Opening an external site', confirmText: 'Proceed' }),
  );
});

it('keeps the window for the app itself, by whatever address it was opened', async () => {
  const address = vi.spyOn(device, 'getCodeAddress').mockReturnValue('http://192.168.1.5:8100/welcome?a=1');
  for (const path of ['/user/ann', '', '.evil.example', '0/'])
    await openUrl(`http://192.168.1.5:8100${path}`);
  expect(open.mock.calls.map(([, sameWindow]) => sameWindow)).toEqual([true, true, false, false]);

  logger.clear();
  open.mockClear();
  await openTermsLink();
  store.dispatch(setLocale('de'));
  await openTermsLink();
  expect(logger.entries[0]).toMatchObject({ context: 'OPEN_LINK', values: [{ type: 'terms' }] });
  expect(open.mock.calls).toEqual([
    ['http://192.168.1.5:8100/terms', false],
    ['http://192.168.1.5:8100/terms?lang=de', false],
  ]);
  address.mockRestore();
  expect(openDiscordLink).toBeUndefined();
});
