/*
 * Holds the shown page and keeps pager, indicator, timer and the caller's `index` in step with it.
 * Swipes, dots and autoplay all end in the same state. A swipe is reported directly, other turns
 * by an effect once the page has changed. Touching the carousel stops the timer until the finger
 * is lifted.
 */
import { memo, type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { isWeb } from '../../core/env';
import { SECOND } from '../../core/time';
import { PageIndicator } from '../kit/PageIndicator';
import { ViewPager, type ViewPagerProps } from '../kit/ViewPager';

interface CarouselProps<Item>
  extends Omit<ViewPagerProps, 'selectedIndex' | 'onSelect' | 'pageWidth' | 'children' | 'ref'> {
  data: readonly Item[];
  renderItem: (info: { item: Item; index: number }) => ReactNode;
  itemWidth: number;
  /**
   * Wins over `keyExtractor` when both are given; with neither, the place in `data` is the key.
   */
  extractKey?: (item: Item, index: number) => string;
  keyExtractor?: (item: Item, index: number) => string;
  /** The item shown, when the caller holds it. */
  index?: number;
  initialIndex?: number;
  /** `changed` marks what was no swipe. */
  onIndexChange?: (index: number, changed?: true) => void;
  onGestureStart?: ViewProps['onTouchStart'];
  onGestureRelease?: ViewProps['onTouchEnd'];
  showIndicators?: boolean;
  autoplay?: boolean;
  autoplayInterval?: number;
  style?: StyleProp<ViewStyle>;
}

const KitCarousel = <Item,>({
  data,
  renderItem,
  itemWidth,
  keyExtractor = (_, place) => String(place),
  extractKey = keyExtractor,
  index,
  initialIndex = 0,
  onIndexChange,
  onGestureStart,
  onGestureRelease,
  showIndicators,
  autoplay = false,
  autoplayInterval = 3 * SECOND,
  style,
  ...rest
}: CarouselProps<Item>) => {
  // The pager waits for a layout with some width. The shown page is kept out here, so it outlasts
  // a time without width.
  const [hasWidth, setHasWidth] = useState(false);
  const [shown, setShown] = useState(index ?? initialIndex);
  const [given, setGiven] = useState(index);
  // Follows the caller only when `index` itself changes. If it stays 2 while autoplay turns to 3,
  // page 3 remains. An `index` that becomes undefined leaves the page as it is.
  if (index !== given) {
    setGiven(index);
    if (index !== undefined) setShown(index);
  }
  useEffect(() => {
    // A page that the caller set is not told back to it. After a swipe, a caller that has stored
    // the new index finds it equal here and hears of it once.
    if (shown !== index) onIndexChange?.(shown, true);
    // oxlint-disable-next-line react/exhaustive-deps -- only a page that was turned here is news
  }, [shown]);

  const [isHeld, setHeld] = useState(false);
  const count = data.length;
  // Without items the remainder by `count` would be NaN, so no timer runs.
  const isPlaying = autoplay && !isHeld && count > 0;
  useEffect(() => {
    if (!isPlaying) return undefined;
    // With three items: 0, 1, 2, then 0 again. It builds on the last state, so the timer need not
    // restart at each turn.
    const timer = setInterval(() => setShown(last => (last + 1) % count), autoplayInterval);
    return () => clearInterval(timer);
  }, [isPlaying, count, autoplayInterval]);

  // Also serves a cancelled touch, after which no end would come and autoplay would stay stopped.
  const release: ViewProps['onTouchEnd'] = event => {
    setHeld(false);
    onGestureRelease?.(event);
  };
  return (
    <View
      style={style}
      onLayout={({ nativeEvent: { layout } }) => setHasWidth(layout.width > 0)}
      onTouchStart={event => {
        setHeld(true);
        onGestureStart?.(event);
      }}
      onTouchEnd={release}
      onTouchCancel={release}
    >
      {hasWidth && (
        <>
          <ViewPager
            {...rest}
            selectedIndex={shown}
            pageWidth={itemWidth}
            style={layout.pager}
            onSelect={reached => {
              setShown(reached);
              onIndexChange?.(reached);
            }}
          >
            {data.map((item, place) => (
              <View key={extractKey(item, place)}>{renderItem({ item, index: place })}</View>
            ))}
          </ViewPager>
          {showIndicators && (
            <PageIndicator length={count} activeIndex={shown} onActiveIndexChange={setShown} />
          )}
        </>
      )}
    </View>
  );
};
KitCarousel.displayName = 'Carousel';
/** Items side by side, the chosen one in the middle; it can turn by itself. */
export const Carousel = memo(KitCarousel) as typeof KitCarousel;

// As high as its items.
const layout = StyleSheet.create({ pager: { flex: (isWeb ? 'none' : 0) as number } });
