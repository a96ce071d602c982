import {
  Animated,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewProps,
} from 'react-native';
import { FlatList, SectionList } from '../../ui/kit';

type Scroller = Pick<import('react-native').ScrollView, 'scrollTo'>;

/** A scrolling view, or a list around one. */
type Scrollable = Partial<Scroller> & { getScrollResponder?: () => unknown };

/** What a page of `StickyTabs` hands on to the list or view that it scrolls. */
export interface StickyPageProps
  extends Pick<
    ScrollViewProps,
    'contentContainerStyle' | 'showsVerticalScrollIndicator' | 'scrollEventThrottle'
  > {
  ref: (page: unknown) => void;
  onScroll: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
}

/** Their scrolling can move other views without the script's help. */
export const AnimatedFlatList = Animated.createAnimatedComponent(FlatList) as unknown as typeof FlatList;
export const AnimatedSectionList = Animated.createAnimatedComponent(
  SectionList,
) as unknown as typeof SectionList;

export const scrollPageTo = (page: unknown, y: number) => {
  const scrollable = page as Scrollable | null;
  const scroller = (scrollable?.getScrollResponder?.() ?? scrollable) as Scroller | null;
  scroller?.scrollTo({ y, animated: false });
};
