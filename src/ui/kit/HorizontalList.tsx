import { memo, type Ref, useRef, useState } from 'react';
import type { FlatList as PlatformFlatList, ViewToken } from 'react-native';
import { isWeb } from '../../core/env';
import { ArrowButton } from './ArrowButton';
import { getScrollSizeOnBackward, getScrollSizeOnForward } from './horizontalSteps';
import { showWhole } from './keys';
import { type KitFlatListProps, List } from './lists';
import { type Level, View } from './View';

type HorizontalListProps<Item> = Omit<KitFlatListProps<Item>, 'data' | 'ref'> & {
  data: readonly Item[];
  /** Of the ground, which has none when it is null. */
  level?: Level | null;
  ref?: Ref<PlatformFlatList<Item>>;
};

const FULLY_VISIBLE = { itemVisiblePercentThreshold: 100 };

/** In browsers arrows page through it while the pointer is over it. */
const KitHorizontalList = <Item,>({ data, ref, level = '3', ...rest }: HorizontalListProps<Item>) => {
  const list = useRef<PlatformFlatList<Item>>(null);
  const [{ index, visible }, setShown] = useState({ index: 0, visible: 1 });
  const [isHovered, setHovered] = useState(false);
  const shown = { index, visible, count: data.length };
  // The platform takes only the first listener that it gets.
  const [follow] = useState(() => ({ viewableItems }: { viewableItems: ViewToken<Item>[] }) => {
    setShown(last => ({
      index: viewableItems[0]?.index ?? last.index,
      visible: viewableItems.length || 1,
    }));
  });

  const scrollOnList = (step: number) => {
    const next = Math.max(0, index + step);
    setShown({ index: next, visible });
    list.current?.scrollToIndex({ index: next, viewPosition: 0 });
  };
  const showsArrows = isWeb && isHovered;

  return (
    <View
      level={level ?? undefined}
      flex
      row
      {...showWhole}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
    >
      {showsArrows && index > 0 && (
        <ArrowButton side="left" onPress={() => scrollOnList(getScrollSizeOnBackward(shown))} />
      )}
      <List
        {...rest}
        ref={node => {
          list.current = node;
          if (typeof ref === 'function') ref(node);
          else if (ref) ref.current = node;
        }}
        data={data}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={1}
        viewabilityConfig={FULLY_VISIBLE}
        onViewableItemsChanged={follow}
      />
      {showsArrows && index + visible + 1 <= data.length && (
        <ArrowButton side="right" onPress={() => scrollOnList(getScrollSizeOnForward(shown))} />
      )}
    </View>
  );
};
KitHorizontalList.displayName = 'HorizontalList';
export const HorizontalList = memo(KitHorizontalList) as typeof KitHorizontalList;
