import { type RefObject, useEffect } from 'react';
import type { View } from 'react-native';
import { isWeb } from '../../core/env';

/**
 * An error stands below its field, where browsers do not scroll to by themselves: in a low window, or when the keyboard
 * opens, it would stay out of sight.
 */
export const useErrorInSight = (field: RefObject<View | null>, isShown: boolean) => {
  useEffect(() => {
    if (!isWeb || !isShown) return undefined;
    const element = field.current as unknown as HTMLElement | null;
    const show = () => element?.scrollIntoView?.({ block: 'nearest' });
    show();
    // The page gives way to the keyboard first.
    const showLater = () => requestAnimationFrame(show);
    const screen = globalThis.visualViewport;
    screen?.addEventListener('resize', showLater);
    return () => screen?.removeEventListener('resize', showLater);
  }, [field, isShown]);
};
