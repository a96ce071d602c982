/*
 * Drives the hook with a faked clock and a mocked callable, so that the pause between presses is
 * exact and the answers sent can be read from the mock's calls.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { callableLfpRespondAskToJoin } from '../../core/callables';
import { useReview } from './useReview';

vi.mock('../../core/callables', () => ({ callableLfpRespondAskToJoin: vi.fn(async () => undefined) }));
afterEach(() => vi.useRealTimers());

test('requests are accepted one after the other, and none by the second of two quick presses', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { result } = renderHook(() => useReview());
  for (const [atjId, wait] of [
    ['ben', 600],
    ['cleo', 250],
    ['cleo', 600],
    ['dora', 600],
  ] as const) {
    // Cleo is dropped 250 ms after ben and passes at 850 ms: a dropped press does not restart the
    // 500 ms.
    vi.setSystemTime(Date.now() + wait);
    await act(() => result.current[1]({ atjId, accept: true }));
  }
  const answered = vi.mocked(callableLfpRespondAskToJoin).mock.calls.map(([{ atjId }]) => atjId);
  expect(answered).toEqual(['ben', 'cleo', 'dora']);
});
