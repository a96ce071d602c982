import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFloatingBar } from './useFloatingBar';

test('the bar goes with the scrolling, and stands over each new list', () => {
  const { result, rerender } = renderHook(useFloatingBar, { initialProps: true });
  const scroll = (y: number) =>
    (result.current.onScroll as (event: object) => void)({ nativeEvent: { contentOffset: { y } } });
  const getShift = () => (result.current.translateY as unknown as { __getValue(): number }).__getValue();
  expect(getShift()).toBe(0);
  scroll(500);
  expect(getShift()).toBe(-155);
  rerender(false);
  rerender(true);
  expect(getShift()).toBe(0);
});
