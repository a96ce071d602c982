import { render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { i18n } from '../../i18n';
import { ConfirmRoot, resetModalQueue } from '../../ui/modal';
import { confirmLogout } from './confirmLogout';

const device = vi.hoisted((): { unsent: number | Promise<never> } => ({ unsent: 0 }));
vi.mock('../../messaging/queue/waiting', () => ({ getUnsentCount: async () => device.unsent }));
vi.mock('../../app/logout/logout', () => ({ logout: async () => undefined }));
afterEach(resetModalQueue);

const silence = new Promise<never>(() => {});

test.each([0, 2, silence])('with %o unsent messages, the question before a logout', async unsent => {
  await i18n.init({ lng: 'en' });
  device.unsent = unsent;
  render(<ConfirmRoot />);
  await confirmLogout();
  await screen.findByText(/stored only on your device will be erased/);
  expect(screen.queryAllByText(/Unsent messages and drafts: 2/)).toHaveLength(unsent === 2 ? 1 : 0);
});
