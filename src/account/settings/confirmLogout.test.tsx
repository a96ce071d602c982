/*
 * Checks the question that confirmLogout puts before a logout: its warning, its count of unsent
 * drafts and the button that gets the focus. The count and the logout itself are mocked, while the
 * modal is the real one.
 */
import { render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { i18n } from '../../i18n';
import { ConfirmRoot, resetModalQueue } from '../../ui/modal';
import { confirmLogout } from './confirmLogout';

/**
 * Hoisted because vi.mock moves above the imports, and its factory refers to this object.
 */
const device = vi.hoisted((): { unsent: number | Promise<never> } => ({ unsent: 0 }));
vi.mock('../../messaging/queue/waiting', () => ({ getUnsentCount: async () => device.unsent }));
vi.mock('../../app/logout/logout', () => ({ logout: async () => undefined }));
// The modal queue outlives a test, so a question left open would reach the next case.
afterEach(resetModalQueue);

/**
 * Stands for a count that never comes; the question has to appear even so.
 */
const silence = new Promise<never>(() => {});

test.each([0, 2, silence])('with %o unsent messages, the question before a logout', async unsent => {
  await i18n.init({ lng: 'en' });
  device.unsent = unsent;
  render(<ConfirmRoot />);
  await confirmLogout();
  await screen.findByText(/stored only on your device will be erased/);
  // Neither 0 nor a silent count is a loss, so both expect no line on drafts and the focus on
  // Logout; with 2 it is on Cancel.
  const isLoss = unsent === 2;
  expect(screen.queryAllByText(/drafts that will be lost: 2/)).toHaveLength(isLoss ? 1 : 0);
  // One key must not lose anything.
  const answer = screen.getByRole('button', { name: isLoss ? 'Cancel' : 'Logout' });
  await waitFor(() => expect(document.activeElement).toBe(answer));
});
