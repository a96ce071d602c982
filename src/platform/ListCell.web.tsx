import { type ComponentRef, useLayoutEffect, useRef } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import type { ListCellComponent } from './contracts';

const listeners = new WeakMap<Element, () => void>();
const observer =
  'ResizeObserver' in globalThis
    ? new ResizeObserver(entries => {
        for (const { target } of entries) listeners.get(target)?.();
      })
    : undefined;

/**
 * Tells its size at the one moment at which the browser knows all sizes. The platform's own cell asks later, each for
 * itself, and each time the browser lays out the whole page again.
 */
export const ListCell: ListCellComponent = ({ style, onFocusCapture, onLayout, children }) => {
  const cell = useRef<ComponentRef<typeof View>>(null);
  useLayoutEffect(() => {
    const element = cell.current as unknown as HTMLElement | null;
    if (!element || !onLayout) return undefined;
    listeners.set(element, () => {
      const { offsetLeft: x, offsetTop: y, offsetWidth: width, offsetHeight: height } = element;
      // Under another screen it has no size, and the list must keep the places of its rows.
      if (width) onLayout({ nativeEvent: { layout: { x, y, width, height } } } as LayoutChangeEvent);
    });
    observer?.observe(element);
    return () => observer?.unobserve(element);
  }, [onLayout]);
  return (
    <View {...{ style, onFocusCapture }} ref={cell}>
      {children}
    </View>
  );
};
