import { memo, type ReactNode, useMemo, useState } from 'react';
import { Animated, type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { getReachableUrl } from '../../core/cloud';
import { MODAL_WIDTH } from '../../core/layout';
import { useTheme } from '../theme/ThemeProvider';
import { FastImage } from './FastImage';
import { LinearGradient } from './LinearGradient';
import { type KitScrollViewProps, ScrollView } from './ScrollView';
import { useHeaderHeight } from './useHeaderHeight';
import { useWidthByHeight } from './useWidthByHeight';
import { type Level, View } from './View';

const LEAST_INSET = 60;
/** The picture is half covered after this way, and covered as far as it will be after its height. */
const HALF_WAY = 100;
const DEFAULT_WAY = 200;

/** How far the ground covers the picture, from 0 to 1, at places of its height. */
type Fade = readonly (readonly [place: number, cover: number])[];
/** For content on surfaces of its own. */
const PANEL_FADE: Fade = [
  [0.04, 1],
  [0.4, 0.22],
  [0.5, 0.17],
  [1, 1],
];
/** For texts that stand on the picture itself. */
export const TEXT_FADE: Fade = [
  [0, 1],
  [0.12, 0.4],
  [0.36, 0],
  [0.56, 0.9],
  [1, 1],
];

const withCover = (color: string, cover: number) =>
  color +
  Math.round(cover * 255)
    .toString(16)
    .padStart(2, '0');

interface BackgroundProps {
  uri: string;
  height: number;
  level: Level;
  fade: Fade;
  /** Of the ground that comes over the picture. */
  opacity: Animated.AnimatedInterpolation<number>;
  imageStyle?: StyleProp<ImageStyle>;
}

const CharacterBackground = memo(function CharacterBackground({
  uri,
  height,
  level,
  fade,
  opacity,
  imageStyle,
}: BackgroundProps) {
  const theme = useTheme();
  const ground = theme[`backgroundBasicColor${level}`];
  return (
    <View aria-hidden style={[layout.area, { height }]}>
      <FastImage source={{ uri }} style={[layout.picture, imageStyle]} />
      <LinearGradient
        colors={fade.map(([, cover]) => withCover(ground, cover))}
        locations={fade.map(([place]) => place)}
        style={StyleSheet.absoluteFill}
      />
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: ground, opacity }]} />
    </View>
  );
});
CharacterBackground.displayName = 'CharacterBackground';

type Scroll = Pick<KitScrollViewProps, 'contentContainerStyle' | 'onScroll' | 'scrollEventThrottle'>;

interface ScrollViewWithImageProps extends Omit<KitScrollViewProps, 'children' | 'onScroll'> {
  item?: { avatarUrl?: string | null } | null;
  /** Of the picture; its own proportions count when absent. */
  maxHeight?: number;
  /** How far the content reaches into the picture. */
  paddingTopOffset?: number;
  /** The screen's header has no ground, and the picture goes on below it. */
  underHeader?: boolean;
  level?: Level;
  fade?: Fade;
  avatarStyle?: StyleProp<ImageStyle>;
  /** A function draws the container itself, such as a form, and hands it what it is given. */
  children?: ReactNode | ((scroll: Scroll) => ReactNode);
}

/** The content moves up over the record's picture, which dims meanwhile. */
export function ScrollViewWithImage({
  item,
  maxHeight,
  paddingTopOffset = 170,
  underHeader,
  level = '2',
  fade = PANEL_FADE,
  avatarStyle,
  contentContainerStyle,
  children,
  ...rest
}: ScrollViewWithImageProps) {
  const headerHeight = useHeaderHeight();
  const uri = item?.avatarUrl ? getReachableUrl(item.avatarUrl) : undefined;
  const ratio = useWidthByHeight(maxHeight ? undefined : uri);
  const height = maxHeight ?? MODAL_WIDTH * ratio;

  const [offset] = useState(() => new Animated.Value(0));
  const way = Math.max(maxHeight ?? DEFAULT_WAY, HALF_WAY + 1);
  const opacity = useMemo(
    () =>
      offset.interpolate({
        inputRange: [0, HALF_WAY, way],
        outputRange: [0, 0.5, 0.7],
        extrapolate: 'clamp',
      }),
    [offset, way],
  );

  const scroll: Scroll = {
    scrollEventThrottle: 1,
    onScroll: ({ nativeEvent }) => offset.setValue(nativeEvent.contentOffset.y),
    contentContainerStyle: [
      {
        marginTop: underHeader ? headerHeight : 0,
        paddingTop: Math.max(uri ? height - paddingTopOffset : 0, LEAST_INSET),
      },
      contentContainerStyle,
    ],
  };
  return (
    <View flex level={level}>
      {uri && <CharacterBackground {...{ uri, height, level, fade, opacity }} imageStyle={avatarStyle} />}
      {typeof children === 'function' ? (
        children(scroll)
      ) : (
        <ScrollView flex {...rest} {...scroll}>
          {children}
        </ScrollView>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  area: { position: 'absolute', top: 0, left: 0, right: 0 },
  picture: { width: '100%', height: '100%' },
});
