import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { t } from '../../i18n';
import { StatusBar } from './StatusBar';

test('tells that the connection is lost, and once that it is back', async () => {
  const isOnline = vi.spyOn(navigator, 'onLine', 'get');
  const report = (online: boolean) => {
    isOnline.mockReturnValue(online);
    act(() => void window.dispatchEvent(new Event(online ? 'online' : 'offline')));
  };
  const countReturns = () => screen.queryAllByText(t('shared:common.online')).length;
  render(<StatusBar />);
  report(true);
  expect(countReturns()).toBe(0);
  report(false);
  expect(screen.getByRole('alert').textContent).toBe(t('client:template.statusBar.offline'));
  expect(countReturns()).toBe(0);
  report(true);
  report(true);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(countReturns()).toBe(1);
  isOnline.mockRestore();
});
