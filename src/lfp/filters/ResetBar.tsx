import { Animated, StyleSheet } from 'react-native';
import { getShadow } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { Button, Text, useTheme, View } from '../../ui/kit';
import { isMotionReduced, useClosedAfterDelay, useFlagAnimation } from '../../ui/theme/motion';

const SLIDE_MS = 500;
const HIDDEN = 120;
const EDGE = 8;

interface Props {
  visible: boolean;
  onReset: () => void;
  onApply: () => void;
  /** How much of the screen's end it covers. */
  onHeight: (height: number) => void;
}

/** Comes up from below once the filters are no longer the ones that everybody begins with. */
export function ResetBar({ visible, onReset, onApply, onHeight }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const way = useFlagAnimation(visible, SLIDE_MS);
  if (useClosedAfterDelay(visible, SLIDE_MS)) return null;
  const look = isMotionReduced()
    ? { opacity: way }
    : {
        transform: [{ translateY: way.interpolate({ inputRange: [0, 1], outputRange: [HIDDEN, 0] }) }],
      };
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height + EDGE)}
      style={[layout.place, look]}
    >
      <View
        level="1"
        row
        align="center"
        style={[layout.bar, getShadow(), { borderColor: theme.backgroundBasicColor4 }]}
      >
        <Text category="c1" style={layout.text}>
          {t('client:lookingForPlayers.filters.madeChanges')}
        </Text>
        <View row style={layout.buttons}>
          <Button size="tiny" status="warning" appearance="outline" onPress={onReset}>
            {t('client:sheetTemplate.reset')}
          </Button>
          <Button size="tiny" status="info" onPress={onApply}>
            {t('shared:common.apply').toUpperCase()}
          </Button>
        </View>
      </View>
    </Animated.View>
  );
}

const layout = StyleSheet.create({
  place: { position: 'absolute', left: EDGE, right: EDGE, bottom: EDGE },
  // Beside the text only where that keeps room for its lines.
  bar: {
    padding: 12,
    gap: 8,
    borderWidth: 1,
    borderRadius: 12,
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
  },
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 240 },
  buttons: { gap: 8 },
});
