import { memo, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { TouchableOpacity } from './Touchable';
import { View } from './View';

interface PageIndicatorProps {
  length: number;
  activeIndex?: number;
  /** Not called for pages that come through `activeIndex`. */
  onActiveIndexChange?: (index: number, changed: true) => void;
  activeColor?: string;
  inactiveColor?: string;
  style?: StyleProp<ViewStyle>;
  indicatorStyle?: StyleProp<ViewStyle>;
}

export const PageIndicator = memo(function PageIndicator({
  length,
  activeIndex,
  onActiveIndexChange,
  activeColor,
  inactiveColor,
  style,
  indicatorStyle,
}: PageIndicatorProps) {
  const theme = useTheme();
  const [current, setCurrent] = useState(activeIndex ?? 0);
  const [given, setGiven] = useState(activeIndex);
  if (activeIndex !== given) {
    setGiven(activeIndex);
    if (activeIndex !== undefined) setCurrent(activeIndex);
  }
  useEffect(() => {
    if (current !== activeIndex) onActiveIndexChange?.(current, true);
    // oxlint-disable-next-line react/exhaustive-deps -- only a page that was turned here is news
  }, [current]);

  return (
    <View row center mv={10} style={style}>
      {Array.from({ length }, (_, page) => (
        <TouchableOpacity
          key={page}
          accessibilityLabel={String(page + 1)}
          aria-current={page === current ? 'page' : undefined}
          hitSlop={{ top: 18, bottom: 18, left: 2, right: 2 }}
          onPress={() => setCurrent(page)}
          style={[
            layout.dot,
            {
              backgroundColor:
                page === current
                  ? (activeColor ?? theme.backgroundAlternativeColor1)
                  : (inactiveColor ?? theme.backgroundBasicColor4),
            },
            indicatorStyle,
          ]}
        />
      ))}
    </View>
  );
});
PageIndicator.displayName = 'PageIndicator';

const layout = StyleSheet.create({ dot: { width: 7, height: 7, borderRadius: 4, marginHorizontal: 2 } });
