import { onPageHide } from './pageHide';
import type { tabId as contract } from './tabId';

const KEY = 'tabId';

/** While the tab is seen its storage does not hold it: who duplicates a tab copies all that lies there. */
const readTabId = () => {
  const newId = String(Math.random()).slice(2);
  try {
    const { sessionStorage } = window;
    const id = sessionStorage.getItem(KEY) ?? newId;
    const take = () => {
      if (document.visibilityState === 'visible') sessionStorage.removeItem(KEY);
    };
    take();
    document.addEventListener('visibilitychange', take);
    onPageHide(() => sessionStorage.setItem(KEY, id));
    return id;
  } catch {
    // Not in a browser, or in one that blocks it.
    return newId;
  }
};

export const tabId: typeof contract = readTabId();
