import sum from 'lodash/sum';
import { memo, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';
import { Icon, Text, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { moveFocusWithArrows } from '../../ui/kit/keys';
import { IN_FRAME } from '../../ui/kit/Text';
import { isMotionReduced } from '../../ui/theme/motion';

export interface StickyTabButton {
  title: string;
  icon: string;
}

const BAR_HEIGHT = 40;
const GAP = 10;
/** Between the ends of the bar and its buttons. */
const INSET = 8;
const MOVE_MS = 250;

interface CapsuleProps {
  button: StickyTabButton;
  index: number;
  isSelected: boolean;
  tightness: Tightness;
  /** Of its own, while no pill lies behind it. */
  ground?: string;
  onPress: (index: number) => void;
  onWidth: (key: string, width: number) => void;
}

const ButtonCapsule = memo(function ButtonCapsule({
  button: { title, icon },
  index,
  isSelected,
  tightness,
  ground,
  onPress,
  onWidth,
}: CapsuleProps) {
  const theme = useTheme();
  const color = isSelected ? theme.colorBasic100 : theme.textBasicColor;
  const showsTitle = tightness < 2 || isSelected;
  const showsIcon = tightness === 0 || !showsTitle;
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={isSelected}
      accessibilityLabel={title}
      hoverColor={isSelected ? undefined : theme.colorBasicTransparent200}
      onPress={() => onPress(index)}
      onLayout={({ nativeEvent: { layout } }) =>
        layout.width && onWidth(getKey(tightness, title), layout.width)
      }
      hitSlop={{ top: 6, bottom: 6 }}
      style={[
        layout.tab,
        tightness > 0 && layout.tightTab,
        tightness === 2 && layout.shrinking,
        !!ground && { backgroundColor: ground },
      ]}
    >
      {showsIcon && <Icon name={icon} size={16} fill={color} />}
      {showsTitle && (
        <Text {...IN_FRAME} category="label" textAlign="center" color={color} numberOfLines={1}>
          {title}
        </Text>
      )}
    </TouchableOpacity>
  );
});
ButtonCapsule.displayName = 'ButtonCapsule';

/** The place of the pill behind the selected button. */
const usePill = (selectedIndex: number, widths: readonly number[], gap: number) => {
  const [left] = useState(() => new Animated.Value(0));
  const [width] = useState(() => new Animated.Value(0));
  const toWidth = widths[selectedIndex] ?? 0;
  const toLeft = widths.slice(0, selectedIndex).reduce((all, each) => all + each + gap, 0);
  const isPlaced = useRef(false);
  useLayoutEffect(() => {
    if (!toWidth) return undefined;
    // Only a choice moves it: once the buttons are measured, it stands behind the chosen one.
    if (!isPlaced.current) {
      left.setValue(toLeft);
      width.setValue(toWidth);
      isPlaced.current = true;
      return undefined;
    }
    const move = (value: Animated.Value, toValue: number) =>
      Animated.timing(value, {
        toValue,
        duration: isMotionReduced() ? 0 : MOVE_MS,
        easing: Easing.out(Easing.cubic),
        // The width takes part in the layout.
        useNativeDriver: false,
      });
    const run = Animated.parallel([move(left, toLeft), move(width, toWidth)]);
    run.start();
    return () => run.stop();
  }, [left, width, toLeft, toWidth]);
  return { left, width };
};

/** What the buttons give up until they find room: nothing, their icons, and then all words but the chosen one's. */
type Tightness = 0 | 1 | 2;
/** Of a measured width: another language has other words. */
const getKey = (tightness: Tightness, title: string) => `${tightness} ${title}`;

interface Props {
  /** The width that the bar may take; nothing is known at first. */
  room: number;
  buttons: readonly StickyTabButton[];
  selectedIndex: number;
  onTabChange: (index: number) => void;
  selectedColor?: string;
}

/** A floating bar: its words can be read on any picture. */
export const TabButtons = memo(function TabButtons({
  room,
  buttons,
  selectedIndex,
  onTabChange,
  selectedColor,
}: Props) {
  const theme = useTheme();
  const [measured, setMeasured] = useState<Record<string, number>>({});
  const [keepWidth] = useState(
    () => (key: string, width: number) => setMeasured(held => ({ ...held, [key]: width })),
  );
  const getWidths = (way: Tightness) => buttons.map(({ title }) => measured[getKey(way, title)] ?? 0);
  const getGap = (way: Tightness) => (way ? 0 : GAP);
  const fits = (way: Tightness) => {
    const widths = getWidths(way);
    const width = sum(widths) + INSET + (buttons.length - 1) * getGap(way);
    return !room || width <= room || !widths.every(Boolean);
  };
  const tightness = fits(0) ? 0 : fits(1) ? 1 : 2;
  const isMeasured = getWidths(0).some(Boolean);
  const gap = getGap(tightness);
  const pill = usePill(selectedIndex, getWidths(tightness), gap);
  const color = selectedColor ?? theme.colorPrimary500;
  return (
    <View
      row
      level="1"
      style={[layout.bar, tightness === 2 && layout.tight, { borderColor: theme.colorBasicTransparent300 }]}
    >
      <View row role="tablist" style={[layout.tabs, { gap }]} {...moveFocusWithArrows}>
        {isMeasured && <Animated.View style={[layout.pill, { backgroundColor: color }, pill]} />}
        {buttons.map((button, index) => (
          <ButtonCapsule
            // Anew for each tightness: a button that keeps its width is not measured again.
            key={getKey(tightness, button.title)}
            button={button}
            index={index}
            isSelected={index === selectedIndex}
            tightness={tightness}
            ground={!isMeasured && index === 0 ? color : undefined}
            onPress={onTabChange}
            onWidth={keepWidth}
          />
        ))}
      </View>
    </View>
  );
});
TabButtons.displayName = 'TabButtons';

const layout = StyleSheet.create({
  bar: {
    height: BAR_HEIGHT,
    padding: 3,
    borderWidth: 1,
    borderRadius: BAR_HEIGHT / 2,
    boxShadow: '0 2px 10px rgba(0, 0, 0, 0.16)',
  },
  tight: { maxWidth: '100%' },
  tabs: { flexShrink: 1 },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: 16,
  },
  tightTab: { paddingHorizontal: 8 },
  shrinking: { flexShrink: 1 },
  pill: { position: 'absolute', top: 0, bottom: 0, borderRadius: 16 },
});
