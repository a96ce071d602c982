/*
 * Drives the scroller without a browser: plain objects take the place of the elements, and the
 * scroll place is just a number. `draw` asks for the range and then reports the drawing, in the
 * order that the list component uses. Rows that were not measured count as 60 pixels on a screen
 * of 600, from which the expected places follow.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ListRow, Phase } from '../logic';
import { createScroller, type Elements } from './createScroller';
import { createHeights } from './rowsInPage';

const makeRows = (count: number) =>
  Array.from({ length: count }, (_, seq) => ({ key: `m${seq}`, seq }) as ListRow);

const open = (redraw = () => {}) => {
  // The callback is never run, so the filling of rows beyond the screen, frame by frame, takes no
  // part.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  const scroller = createScroller(redraw);
  const area = { clientHeight: 600, scrollTop: 0 };
  const elements = {
    scroller: area,
    rows: { children: [] },
    foot: { offsetHeight: 0 },
  } as unknown as Elements;
  const noWork = { onLoadMoreOlder: async () => {}, onLoadMoreNewer: async () => {} };
  const draw = (visibleMessages: ListRow[], phase: Phase = 'following') => {
    // Taken before `onDrawn`, so the key tells what this drawing held; the very first holds no
    // rows.
    const { first, end } = scroller.getDrawing(visibleMessages);
    const props = { visibleMessages, phase };
    scroller.onDrawn(elements, { ...props, ...noWork, atBottomStateChange: () => {} });
    return visibleMessages.slice(first, end).at(-1)?.key;
  };
  return { scroller, area, elements, draw };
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
  // Row 20 has 19 rows below it: 19.5 × 60 − 300 = 870. For row 32 it is 150, less than the 200
  // that count as the newest end, so the place is 0.
  scroller.resetToSeqBeforeRender(seq);
  draw(makeRows(40));
  expect(area.scrollTop).toBe(place);
});

test.each([
  ['is read from its beginning', 90, -3000],
  ['is seen whole when it is short', 42, 0],
])('the page that reaches the newest message %s', (_, count, place) => {
  const { area, draw } = open();
  draw(makeRows(40), 'detached');
  // The first drawing only chooses the rows; with this one they cover the screen and an anchor is
  // set. Of 90 rows 50 are new below it, 3000 pixels; of 42 only two, 120 pixels, near enough to
  // go to 0.
  draw(makeRows(40), 'detached');
  draw(makeRows(count));
  expect(area.scrollTop).toBe(place);
});

test('who reads at the line before unread messages stays there when it moves to the next message', () => {
  const { scroller, area, draw } = open();
  const rows = makeRows(80);
  const separator = { key: 'NEW', system: 'NEW', seq: 39.5 } as ListRow;
  draw([...rows.slice(0, 40), separator, ...rows.slice(40)]);
  area.scrollTop = -2370;
  scroller.onScroll();
  // At 2370 the separator is the lowest row seen whole, as rows 40 to 79 take 2400 pixels. In this
  // drawing the message before it becomes the anchor instead.
  draw([...rows.slice(0, 40), separator, ...rows.slice(40)]);
  draw([...rows, separator, ...makeRows(81).slice(80)]);
  // By the height of the new message.
  expect(area.scrollTop).toBe(-2430);
});

test('who scrolls into rows that are lower than expected gets no further than that', () => {
  const LOW = 39;
  let isDue = false;
  const { scroller, area, elements, draw } = open(() => {
    isDue = true;
  });
  const rows = makeRows(400);
  const drawAll = () => {
    do {
      isDue = false;
      const { first, end } = scroller.getDrawing(rows);
      const children = rows.slice(first, end).map(({ key }) => ({
        dataset: { key },
        getBoundingClientRect: () => ({ height: LOW }),
      }));
      Object.assign(elements.rows, { children });
      draw(rows);
    } while (isDue);
  };
  scroller.resetToSeqBeforeRender(100);
  drawAll();
  area.scrollTop += 900;
  scroller.onScroll();
  drawAll();
  const { end } = scroller.getDrawing(rows);
  // 2000 / 39 is about 51, so the range may end at 151 at most.
  expect(end).toBeLessThan(100 + 2000 / LOW);
});

test('rows that turn out higher than expected move nothing that is seen', () => {
  const heights = createHeights();
  const [read, unseen] = makeRows(2) as [ListRow, ListRow];
  const expected = heights.get(unseen);
  // A measured height counts for its own row only and does not shift what is expected of others.
  heights.measure(read.key, 200);
  expect(heights.get(unseen)).toBe(expected);
  heights.measure(unseen.key, 90);
  expect(heights.get(unseen)).toBe(90);
});
