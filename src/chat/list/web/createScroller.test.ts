import { afterEach, expect, test, vi } from 'vitest';
import type { ListRow } from '../logic';
import { createScroller, type Elements } from './createScroller';

const makeRows = (count: number) =>
  Array.from({ length: count }, (_, seq) => ({ key: `m${seq}`, seq }) as ListRow);

const open = (redraw = () => {}) => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  const scroller = createScroller(redraw);
  const area = { clientHeight: 600, scrollTop: 0 };
  const elements = {
    scroller: area,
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
  return { scroller, area, draw };
};
afterEach(() => void vi.unstubAllGlobals());

test('a message that has come stays in the page at the next drawing', () => {
  const redraw = vi.fn();
  const { draw } = open(redraw);
  draw(makeRows(40));
  expect(draw(makeRows(40))).toBe('m39');
  redraw.mockClear();
  expect([draw(makeRows(41)), draw(makeRows(41))]).toEqual(['m40', 'm40']);
  expect(redraw).not.toHaveBeenCalled();
});

test.each([
  ['in the middle of the screen', 20, -870],
  ['at the newest end, where all counts as read', 32, 0],
])('opens at a message: %s', (_, seq, place) => {
  const { scroller, area, draw } = open();
  scroller.resetToSeqBeforeRender(seq);
  draw(makeRows(40));
  expect(area.scrollTop).toBe(place);
});
