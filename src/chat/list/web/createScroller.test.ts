import { expect, test, vi } from 'vitest';
import type { ListRow } from '../logic';
import { createScroller, type Elements } from './createScroller';

const makeRows = (count: number) =>
  Array.from({ length: count }, (_, seq) => ({ key: `m${seq}`, seq }) as ListRow);

test('a message that has come stays in the page at the next drawing', () => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  const redraw = vi.fn();
  const scroller = createScroller(redraw);
  const elements = {
    scroller: { clientHeight: 600, scrollTop: 0 },
    rows: { children: [] },
    foot: { offsetHeight: 0 },
  } as unknown as Elements;
  const noWork = { onLoadMoreOlder: async () => {}, onLoadMoreNewer: async () => {} };
  const draw = (visibleMessages: ListRow[]) => {
    const { first, end } = scroller.getDrawing(visibleMessages);
    const props = { visibleMessages, loading: false, loadingNewer: false, isDetached: false };
    scroller.onDrawn(elements, { ...props, ...noWork, atBottomStateChange: () => {} });
    return visibleMessages.slice(first, end).at(-1)?.key;
  };

  draw(makeRows(40));
  expect(draw(makeRows(40))).toBe('m39');
  redraw.mockClear();
  expect([draw(makeRows(41)), draw(makeRows(41))]).toEqual(['m40', 'm40']);
  expect(redraw).not.toHaveBeenCalled();
  vi.unstubAllGlobals();
});
