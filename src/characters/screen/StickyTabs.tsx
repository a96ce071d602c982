import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet } from 'react-native';
import { useIsFocused } from '../../app/navigation';
import { isMobile } from '../../core/env';
import { internalError } from '../../core/errors';
import { useLatest } from '../../ui/form/fieldHooks';
import { LinearGradient, useTheme, View, ViewPager } from '../../ui/kit';
import { type StickyPageProps, scrollPageTo } from './stickyPages';
import { type StickyTabButton, TabButtons } from './TabButtons';

/** Where the bar sticks. */
const TOP = 60;
const EDGE = 12;
/** So long the scroll bars of all pages stay away while pages are moved. */
const INDICATORS_MS = 10;

interface StickyTab extends StickyTabButton {
  /** Draws the page, a list or view that takes what it is given. */
  page: (page: StickyPageProps, isSelected: boolean) => ReactNode;
  /** Its rows have heads: it opens at the first of them at the latest. */
  isSectioned?: boolean;
}

interface Props {
  tabs: readonly StickyTab[];
  /** From the place where the bar sticks to the pages. */
  headerOffset?: number;
  /** How far the bar stands below the place where it sticks. */
  topOffset?: number;
  tabColor?: string;
  swipeEnabled?: boolean;
  onScrollOffsetChange?: (offset: number) => void;
}

/** Pages under one bar, which moves up with their content and then sticks. Scrolling redraws nothing. */
export function StickyTabs({
  tabs,
  headerOffset = 1,
  topOffset = 1,
  tabColor,
  swipeEnabled,
  onScrollOffsetChange,
}: Props) {
  const way = Math.max(0, topOffset);
  const [selectedIndex, setSelectedIndex] = useState(0);
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const [showsIndicators, setShowsIndicators] = useState(true);
  const [scroll] = useState(() => new Animated.Value(0));
  const offset = useRef(0);
  const nodes = useRef<unknown[]>([]);
  const isFocused = useIsFocused();
  const latest = useLatest({ selectedIndex, isFocused, onScrollOffsetChange });

  // The screens above this one move its pages in ways of their own.
  useEffect(() => {
    if (!isFocused) return;
    scroll.setValue(offset.current);
    latest.current.onScrollOffsetChange?.(offset.current);
  }, [isFocused, scroll, latest]);

  useEffect(() => {
    if (showsIndicators) return undefined;
    const timer = setTimeout(() => setShowsIndicators(true), INDICATORS_MS);
    return () => clearTimeout(timer);
  }, [showsIndicators]);

  const minHeight = Math.max(0, height - headerOffset + way - TOP);
  const [handlers] = useState(() =>
    tabs.map((_, index) => ({
      ref: (node: unknown) => {
        nodes.current[index] = node;
      },
      onScroll: Animated.event([{ nativeEvent: { contentOffset: { y: scroll } } }], {
        useNativeDriver: isMobile,
        listener: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
          const now = latest.current;
          if (index !== now.selectedIndex || !now.isFocused) return;
          offset.current = nativeEvent.contentOffset.y;
          now.onScrollOffsetChange?.(offset.current);
        },
      }),
    })),
  );
  const pages = useMemo<StickyPageProps[]>(
    () =>
      handlers.map(handler => ({
        ...handler,
        scrollEventThrottle: 1,
        showsVerticalScrollIndicator: showsIndicators,
        contentContainerStyle: [layout.content, { minHeight, paddingTop: way + EDGE }],
      })),
    [handlers, showsIndicators, minHeight, way],
  );

  const change = (index: number) => {
    if (!Number.isInteger(index) || index === selectedIndex) return;
    // In browsers they take up room.
    if (isMobile) setShowsIndicators(false);
    for (const [i, node] of nodes.current.entries()) {
      const stored = Math.max(offset.current, 0);
      try {
        if (i !== selectedIndex) scrollPageTo(node, tabs[i]?.isSectioned ? Math.min(stored, way) : stored);
      } catch (error) {
        internalError(error, 'StickyTabs _onTabChange');
      }
    }
    setSelectedIndex(index);
  };
  const changeLatest = useLatest(change);
  const [onTabChange] = useState(() => (index: number) => changeLatest.current(index));

  const translateY = scroll.interpolate({
    inputRange: [0, way || 1],
    outputRange: [0, -way],
    extrapolate: 'clamp',
  });
  return (
    // Without a size it only lies under another screen.
    <View
      flex
      onLayout={({ nativeEvent: { layout: size } }) => {
        if (size.height) setSize({ width: size.width, height: size.height });
      }}
    >
      <Animated.View style={[layout.bar, { top: TOP + way, transform: [{ translateY }] }]}>
        <TabButtons
          room={width && width - 2 * EDGE}
          buttons={tabs}
          selectedIndex={selectedIndex}
          selectedColor={tabColor}
          onTabChange={onTabChange}
        />
      </Animated.View>
      <View flex style={{ marginTop: TOP + headerOffset }}>
        <ViewPager selectedIndex={selectedIndex} swipeEnabled={swipeEnabled} onSelect={onTabChange}>
          {tabs.map(({ page }, index) => {
            const props = pages[index];
            return (
              props && (
                <View key={index} flex>
                  {page(props, index === selectedIndex)}
                </View>
              )
            );
          })}
        </ViewPager>
        <Edge scroll={scroll} way={way} />
      </View>
    </View>
  );
}

/** Softens the line under which rows vanish once the bar sticks. */
function Edge({ scroll, way }: { scroll: Animated.Value; way: number }) {
  const ground = useTheme().backgroundBasicColor2 ?? '';
  const opacity = scroll.interpolate({
    inputRange: [way, way + EDGE],
    outputRange: [0, 1],
    extrapolate: 'clamp',
  });
  return (
    <Animated.View style={[layout.edge, { opacity }]}>
      <LinearGradient colors={[ground, `${ground}00`]} style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const layout = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: EDGE,
    zIndex: 2,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  content: { paddingHorizontal: 12, paddingBottom: 24 },
  edge: { position: 'absolute', top: 0, left: 0, right: 0, height: EDGE, pointerEvents: 'none' },
});
