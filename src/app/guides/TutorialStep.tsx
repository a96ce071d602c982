import { useState } from 'react';
import { Animated, type LayoutChangeEvent, StyleSheet } from 'react-native';
import { isIOS } from '../../core/env';
import { HtmlRender, Image, ScrollView, Text, useTheme, View } from '../../ui/kit';
import type { GuideStep } from './registry';

interface Props {
  step: GuideStep;
  index: number;
  /** The pager's offset: page i rests at i times its width. */
  animatedScroll: Animated.Value;
}

const PICTURE_HEIGHT = 300;
/** Of the page: what is read begins in sight, also in a low window. */
const PICTURE_PART = 0.4;
const PICTURE_SHIFT = 100;

/** Before the page is measured it is as high as it can be. */
const getPictureHeight = (width: number, height: number) =>
  width ? Math.min(width - 30, height * PICTURE_PART, PICTURE_HEIGHT) : PICTURE_HEIGHT;

/** Its picture runs ahead of the page that is swiped, and both fade. */
const useShow = (index: number, width: number, animatedScroll: Animated.Value) => {
  if (!width) return { opacity: 1, translateX: 0 };
  const along = (outputRange: number[]) =>
    animatedScroll.interpolate({
      inputRange: [width * (index - 1), width * index, width * (index + 1)],
      outputRange,
      extrapolate: 'clamp',
    });
  return { opacity: along([0, 1, 0]), translateX: along([PICTURE_SHIFT, 0, -PICTURE_SHIFT]) };
};

export function TutorialStep({ step, index, animatedScroll }: Props) {
  const theme = useTheme();
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const { opacity, translateX } = useShow(index, width, animatedScroll);
  const { title, text, image, imageResizeMode = 'contain', FooterComponent } = step;
  return (
    <ScrollView
      flex
      keyboardAware={isIOS}
      onLayout={({ nativeEvent }: LayoutChangeEvent) => setSize(nativeEvent.layout)}
      contentContainerStyle={layout.page}
      style={{ backgroundColor: theme.backgroundBasicColor2 }}
    >
      <Animated.View style={{ opacity, transform: [{ translateX }] }}>
        <Image
          source={image}
          resizeMode={imageResizeMode}
          alt=""
          style={{ width: '100%', height: getPictureHeight(width, height) }}
        />
      </Animated.View>
      <View flex style={imageResizeMode === 'cover' && layout.night}>
        <View flex level="1" style={layout.panel}>
          <Animated.View style={{ opacity }}>
            <Text category="h4" accessibilityRole="header">
              {title}
            </Text>
            <View style={[layout.line, { backgroundColor: theme.colorSecondary500 }]} />
            <HtmlRender>{text}</HtmlRender>
            {!!FooterComponent && <View mt={15}>{FooterComponent}</View>}
          </Animated.View>
        </View>
      </View>
    </ScrollView>
  );
}

const layout = StyleSheet.create({
  page: { flexGrow: 1 },
  // The ground of a picture to all edges, behind the panel's round corners.
  night: { backgroundColor: '#241a5a' },
  panel: {
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
    paddingTop: 32,
    paddingBottom: 15,
    paddingHorizontal: 20,
  },
  line: {
    width: '50%',
    height: 10,
    marginTop: 10,
    marginBottom: 20,
    borderTopLeftRadius: 5,
    borderBottomRightRadius: 5,
  },
});
