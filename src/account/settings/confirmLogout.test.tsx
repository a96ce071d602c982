import { render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { i18n } from '../../i18n';
import { ConfirmRoot, resetModalQueue } from '../../ui/modal';
import { confirmLogout } from './confirmLogout';

const device = vi.hoisted((): { waiting: number | Promise<never> } => ({ waiting: 0 }));
vi.mock('../../messaging/queue/waiting', () => ({ getWaitingMessagesCount: async () => device.waiting }));
vi.mock('../../app/logout/logout', () => ({ logout: async () => undefined }));
afterEach(resetModalQueue);

const silence = new Promise<never>(() => {});

test.each([0, 2, silence])('with %o unsent messages, the question before a logout', async waiting => {
  await i18n.init({ lng: 'en' });
  device.waiting = waiting;
  render(<ConfirmRoot />);
  await confirmLogout();
  await screen.findByText(/stored only on your device will be erased/);
  expect(screen.queryAllByText(/Waiting to be sent: 2/)).toHaveLength(waiting === 2 ? 1 : 0);
});
