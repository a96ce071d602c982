import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ROLL_ERROR } from '../../messaging/dice/rollMarkup';
import { useResultAloud } from './useResultAloud';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('what comes out of a formula is told once its writer rests, an error too', () => {
  const first: Parameters<typeof useResultAloud>[0] = { result: 3 };
  const { rerender } = renderHook(useResultAloud, { initialProps: first });
  /** A change for each result, with as many milliseconds after it. */
  const hear = (pause: number, ...results: (string | number | null)[]) => {
    for (const result of results) {
      rerender({ result });
      vi.advanceTimersByTime(pause);
    }
    const lines = Array.from(document.querySelectorAll('[aria-live] p'));
    lines.forEach(line => line.remove());
    return lines.map(({ textContent }) => textContent);
  };
  hear(0); // what earlier tests have told
  expect(hear(1200, 3)).toEqual([]);
  // A long name is an error at each of its letters.
  expect(hear(400, ROLL_ERROR, ROLL_ERROR, ROLL_ERROR, ROLL_ERROR, 6, ROLL_ERROR, 7)).toEqual([]);
  expect(hear(1200, 7)).toEqual(['7']);
  expect(hear(1200, 7, ROLL_ERROR, null, 7.5)).toEqual([ROLL_ERROR, '7.5']);
});
