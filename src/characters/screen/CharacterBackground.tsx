/*
 * Lays the character's picture behind the page and blends it into the ground color with a gradient
 * at the top and one at the bottom. A plain layer above them grows denser with the scroll offset
 * that the caller drives: 150 gives an opacity of 0.45, and from 200 on it stays at 0.9.
 */
import { Animated, StyleSheet } from 'react-native';
import { FastImage, LinearGradient, useTheme, View } from '../../ui/kit';

const TOP = 30;

/** How much of the ground lies over the picture while the page is scrolled. */
const DIM: Animated.InterpolationConfigType = {
  inputRange: [100, 200],
  outputRange: [0, 0.9],
  extrapolate: 'clamp',
};

interface Props {
  uri: string;
  height: number;
  scroll: Animated.Value;
}

/** The character's picture behind its pages. */
export function CharacterBackground({ uri, height, scroll }: Props) {
  // Needs six hex digits, because `00` is appended as the alpha of the clear end.
  const ground = useTheme().backgroundBasicColor2 ?? '';
  const opacity = scroll.interpolate(DIM);
  return (
    <View aria-hidden style={[layout.area, { height }]}>
      <FastImage source={{ uri }} style={layout.picture} />
      <LinearGradient
        colors={[ground, `${ground}00`]}
        locations={[0.04, 0.2]}
        style={StyleSheet.absoluteFill}
      />
      <LinearGradient colors={[`${ground}00`, ground]} locations={[0.6, 1]} style={StyleSheet.absoluteFill} />
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: ground, opacity }]} />
    </View>
  );
}

const layout = StyleSheet.create({
  area: { position: 'absolute', top: TOP, left: 0, right: 0 },
  picture: { width: '100%', height: '100%' },
});
