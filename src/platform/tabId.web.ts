import type { tabId as contract } from './tabId';

const KEY = 'tabId';

const readTabId = () => {
  const id = String(Math.random()).slice(2);
  try {
    const known = window.sessionStorage.getItem(KEY);
    if (!known) window.sessionStorage.setItem(KEY, id);
    return known ?? id;
  } catch {
    // Not in a browser, or in one that blocks it.
    return id;
  }
};

export const tabId: typeof contract = readTabId();
