import type { Locator, Page } from 'playwright-core';

/** Once it stands still, and nothing lies over it. */
const getMiddle = async (target: Locator) => {
  await target.click({ trial: true });
  const box = await target.boundingBox();
  if (!box) throw new Error(`${String(target)} is not on screen`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
};

/** A finger on the page. The browser makes of it what it makes of every finger: clicks, menus, scrolling. */
export const createFinger = async (page: Page) => {
  const session = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  return {
    /** Lets go as soon as there is what the hold is to bring. */
    hold: async (target: Locator, awaited: Locator) => {
      await send('touchStart', await getMiddle(target));
      await awaited.waitFor();
      await send('touchEnd');
    },
    swipe: async (target: Locator, dx: number, dy: number) => {
      const { x, y } = await getMiddle(target);
      await send('touchStart', { x, y });
      for (const part of [0.2, 0.4, 0.6, 0.8, 1]) {
        await send('touchMove', { x: x + dx * part, y: y + dy * part });
        await page.waitForTimeout(15);
      }
      await send('touchEnd');
    },
  };
};

const EDGES = { top: 47, bottom: 48 };

/** Gives the page the edges of a phone with a notch above and buttons below, where no press reaches the app. */
export const addEdges = async (page: Page) => {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setSafeAreaInsetsOverride', { insets: EDGES });
  /** The names of what can be seen and not be pressed. */
  return () =>
    page.evaluate(({ top, bottom }) => {
      const controls = [
        ...document.querySelectorAll('button, input, textarea, [role=button], [role=menuitem]'),
      ];
      return controls
        .filter(control => {
          const box = control.getBoundingClientRect();
          const [x, y] = [box.left + box.width / 2, box.top + box.height / 2];
          const isCovered = y < top || y > window.innerHeight - bottom;
          return isCovered && control.contains(document.elementFromPoint(x, y));
        })
        .map(control => control.getAttribute('aria-label') ?? control.textContent);
    }, EDGES);
};
