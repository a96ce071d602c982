import { type Ref, useEffect, useMemo, useRef, useState } from 'react';
import type { ScrollView as PlatformScrollView } from 'react-native';
import { isWeb } from '../../core/env';
import { wheel } from '../../platform/wheel';
import { mergeRefs } from '../form/mergeRefs';
import { isMotionReduced } from '../theme/motion';
import { ArrowButton } from './ArrowButton';
import { showWhole } from './keys';
import { type KitScrollViewProps, ScrollView } from './ScrollView';
import { View } from './View';

interface Props extends KitScrollViewProps {
  /** Where nothing else scrolls, the wheel of a mouse moves it too. */
  takesWheel?: boolean;
  ref?: Ref<PlatformScrollView>;
}

/** Of its width, so that what was cut at the edge stands whole afterwards. */
const PAGE = 0.75;

/** A row that may be wider than its place. */
export function SideScroll({ takesWheel, ref, style, ...rest }: Props) {
  const scroll = useRef<PlatformScrollView>(null);
  const setScroll = useMemo(() => mergeRefs(scroll, ref), [ref]);
  const [isHovered, setHovered] = useState(false);
  const [x, setX] = useState(0);
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  useEffect(
    () => (takesWheel ? wheel.moveSideways(scroll.current?.getScrollableNode()) : undefined),
    [takesWheel],
  );
  const move = (pages: number) => () =>
    scroll.current?.scrollTo({ x: Math.max(0, x + pages * width), animated: !isMotionReduced() });
  const showsArrows = isWeb && isHovered;
  return (
    <View
      {...showWhole}
      onPointerEnter={({ nativeEvent }) => setHovered(nativeEvent.pointerType === 'mouse')}
      onPointerLeave={() => setHovered(false)}
      style={[{ maxWidth: '100%' }, style]}
    >
      {showsArrows && x > 1 && <ArrowButton side="left" onPress={move(-PAGE)} />}
      <ScrollView
        {...rest}
        ref={setScroll}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => setX(nativeEvent.contentOffset.x)}
        onLayout={event => {
          setWidth(event.nativeEvent.layout.width);
          rest.onLayout?.(event);
        }}
        onContentSizeChange={setContentWidth}
      />
      {showsArrows && x + width < contentWidth - 1 && <ArrowButton side="right" onPress={move(PAGE)} />}
    </View>
  );
}
