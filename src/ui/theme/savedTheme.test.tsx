import { expect, test } from 'vitest';
import { getSavedTheme, setSavedTheme } from './savedTheme';

test('the tabs of a browser share the choice of the theme', async () => {
  const otherTab = new BroadcastChannel('theme');
  const heard: unknown[] = [];
  otherTab.addEventListener('message', ({ data }) => heard.push(data));

  otherTab.postMessage('DARK');
  await expect.poll(getSavedTheme).toBe('DARK');
  setSavedTheme(null);
  await expect.poll(() => heard).toEqual([null]);
  otherTab.close();
});
