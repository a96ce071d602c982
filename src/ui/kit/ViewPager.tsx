import { Children, memo, type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type View as PlatformView,
  ScrollView,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { isWeb } from '../../core/env';
import { isMotionReduced } from '../theme/motion';
import type { KeyPress } from './keys';

export interface ViewPagerProps {
  selectedIndex?: number;
  /** The page on which a swipe has come to rest. */
  onSelect?: (index: number) => void;
  /** The way scrolled, in points, on every frame: page i rests at i times the pager's width. */
  onOffsetChange?: (offset: number) => void;
  swipeEnabled?: boolean;
  /** Pages for which this is false stay empty. */
  shouldLoadComponent?: (index: number) => boolean;
  /** The platform has its own pace; 0 changes pages at once. */
  animationDuration?: number;
  /** Narrower than the pager, so that the pages beside the chosen one show as well. */
  pageWidth?: number;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<PlatformView>;
}

/** Browsers do not tell when scrolling ends. */
const REST_MS = 90;
/** A busy browser may pause on the way to a chosen page. */
const REST_ON_THE_WAY_MS = 1000;

/** Pages beside the chosen one are drawn, but neither focus nor a screen reader finds them. */
const setHidden = (hidden: boolean) => (page: PlatformView | null) => {
  if (isWeb && page) (page as unknown as HTMLElement).inert = hidden;
};

export const ViewPager = memo(function ViewPager({
  selectedIndex = 0,
  onSelect,
  onOffsetChange,
  swipeEnabled = true,
  shouldLoadComponent = () => true,
  animationDuration,
  pageWidth,
  children,
  style,
  ref,
}: ViewPagerProps) {
  const scroller = useRef<ScrollView>(null);
  const window = useWindowDimensions();
  const [measured, setWidth] = useState<number>();
  const width = pageWidth ?? measured ?? window.width;
  const margin = pageWidth ? Math.max(0, ((measured ?? window.width) - pageWidth) / 2) : 0;
  const shownAt = useRef<number>(undefined);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const offset = useRef(0);
  /** Whoever swipes chooses a page; all other scrolling only leads to the chosen one. */
  const isSwiped = useRef(false);
  const checkIsAt = (index: number) => Math.abs(offset.current - index * width) < 2;
  useEffect(() => () => clearTimeout(rest.current), []);

  useEffect(() => {
    if (measured === undefined) return;
    // A new width moves the page back into its place without a show.
    const animated = shownAt.current === measured && animationDuration !== 0 && !isMotionReduced();
    shownAt.current = measured;
    // A rest from before was one on another page.
    clearTimeout(rest.current);
    isSwiped.current = false;
    scroller.current?.scrollTo({ x: selectedIndex * width, animated });
  }, [selectedIndex, measured, width, animationDuration]);

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.x;
    onOffsetChange?.(offset.current);
    clearTimeout(rest.current);
    rest.current = setTimeout(
      () => {
        const index = Math.round(offset.current / width);
        if (index === selectedIndex || !checkIsAt(index)) return;
        if (isSwiped.current) onSelect?.(index);
        // A browser may return to the page before when the layout changes on the way.
        else scroller.current?.scrollTo({ x: selectedIndex * width, animated: false });
      },
      isSwiped.current ? REST_MS : REST_ON_THE_WAY_MS,
    );
  };

  const swipe = () => {
    isSwiped.current = true;
  };
  const turnByKey = (event: KeyPress) => {
    const isSideways = ['ArrowLeft', 'ArrowRight'].includes(event.key);
    // Who is at a button in a page does not mean the page.
    if (isSideways && (event.target as Element).matches('a, button')) event.preventDefault();
    else swipe();
  };

  return (
    <View
      ref={ref}
      style={[layout.pager, style]}
      // Under another screen a browser gives it no size, and its pages must come back as they were.
      onLayout={({ nativeEvent: { layout } }) => layout.width && setWidth(layout.width)}
    >
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled={isWeb || !pageWidth}
        snapToInterval={pageWidth}
        scrollEnabled={swipeEnabled}
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={follow}
        onTouchStart={swipe}
        {...(isWeb && { onKeyDown: turnByKey, onWheel: ({ deltaX }: WheelEvent) => deltaX && swipe() })}
        style={!!margin && isWeb && ({ scrollPaddingInline: margin } as object)}
        contentContainerStyle={[layout.pages, !!margin && { paddingHorizontal: margin }]}
      >
        {Children.toArray(children).map((page, index) => {
          const isHidden = index !== selectedIndex;
          return (
            <View
              key={index}
              ref={setHidden(isHidden)}
              accessibilityElementsHidden={isHidden}
              importantForAccessibility={isHidden ? 'no-hide-descendants' : 'auto'}
              style={[layout.page, { width }]}
            >
              {shouldLoadComponent(index) && page}
            </View>
          );
        })}
      </ScrollView>
    </View>
  );
});
ViewPager.displayName = 'ViewPager';

const layout = StyleSheet.create({
  pager: { flex: 1 },
  pages: { minHeight: '100%' },
  page: { flex: 1 },
});
