/*
 * Draws one entry of the news list: version and date, title, an optional picture, the description
 * and a closing line. Title and description arrive as ready nodes, so only the colours and the
 * picture's size are settled here.
 */
import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet } from 'react-native';
import { resizeWithAspectRatio } from '../../core/helpers';
import dayjs from '../../i18n/dates';
import { HR, Image, Text, useTheme, View } from '../../ui/kit';
import { useCoralInk } from '../coralInk';
import type { NewsEntry } from './useNews';

/**
 * Height may be missing, and then the measured width stands in for it: at a width of 340 the
 * helper gets 340 three times.
 */
function Picture({ picture, height }: Required<Pick<NewsEntry, 'picture'>> & Pick<NewsEntry, 'height'>) {
  // Zero means not measured yet. The image waits for the first layout, because its size is
  // computed from the width the wrapper was given.
  const [width, setWidth] = useState(0);
  return (
    <View align="center" onLayout={(event: LayoutChangeEvent) => setWidth(event.nativeEvent.layout.width)}>
      {width > 0 && (
        <Image
          source={picture}
          resizeMode="cover"
          style={[layout.picture, resizeWithAspectRatio(width, height ?? width, width)]}
        />
      )}
    </View>
  );
}

/** What one version has brought. */
export function NewsItem({ item, isNew }: { item: NewsEntry; isNew: boolean }) {
  // The flag changes nothing but colours: a new entry gets the primary badge and a coral title, an
  // older one the hint colour for both.
  const theme = useTheme();
  const coral = useCoralInk();
  const { version, date, title, description, picture, height } = item;
  return (
    <View>
      <View row align="center" justify="space-between">
        <View
          style={[layout.version, { backgroundColor: isNew ? theme.colorPrimary500 : theme.textHintColor }]}
        >
          <Text category="c2" color={isNew ? theme.colorBasic100 : theme.backgroundBasicColor1}>
            {version}
          </Text>
        </View>
        <Text category="c1" appearance="hint">
          {dayjs(date).format('LL')}
        </Text>
      </View>
      <Text
        category="h4"
        accessibilityRole="header"
        color={isNew ? coral : theme.textHintColor}
        style={layout.title}
      >
        {title}
      </Text>
      {picture !== undefined && <Picture picture={picture} height={height} />}
      {description}
      <HR marginHorizontal={0} marginVertical={24} />
    </View>
  );
}

const layout = StyleSheet.create({
  version: { paddingHorizontal: 8, paddingVertical: 2, borderRadius: 10 },
  title: { marginTop: 8, marginBottom: 10 },
  picture: { borderRadius: 12, marginBottom: 12 },
});
