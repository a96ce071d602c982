import { useState } from 'react';
import { Animated, type LayoutChangeEvent, StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { useTheme } from '../theme/ThemeProvider';
import { Button } from './Button';
import type { Status } from './statusColors';
import { View } from './View';

interface WalkthroughFooterProps {
  /** How many there are. */
  pages: number;
  backDisabled?: boolean;
  nextDisabled?: boolean;
  onBack: () => void;
  onNext: () => void;
  nextButtonText?: string;
  nextButtonStatus?: Status;
  loading?: boolean;
  /** The pager's offset: one page width more for each page. */
  animatedScroll: Animated.Value;
}

const PADDING = 12;
const GAP = 10;

/** Back and next under pages that are walked through, with a rail that shows how far one has come. */
export function WalkthroughFooter({
  pages,
  backDisabled,
  nextDisabled,
  onBack,
  onNext,
  nextButtonText,
  nextButtonStatus = 'info',
  loading,
  animatedScroll,
}: WalkthroughFooterProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [width, setWidth] = useState(0);
  const rail = Math.max(width - 2 * PADDING, 0);
  const step = (rail - GAP * (pages - 1)) / pages;
  const translateX =
    rail > 0 &&
    animatedScroll.interpolate({
      inputRange: [0, width * pages],
      outputRange: [0, rail],
      extrapolate: 'clamp',
    });
  return (
    <View
      level="1"
      onLayout={(event: LayoutChangeEvent) => setWidth(event.nativeEvent.layout.width)}
      style={layout.footer}
    >
      <View row justify="space-between">
        <Button
          size="small"
          status="info"
          appearance="ghost"
          disabled={backDisabled || loading}
          onPress={onBack}
        >
          {t('client:report.walkthrough.backButton')}
        </Button>
        <Button
          size="small"
          status={nextButtonStatus}
          loading={loading}
          disabled={nextDisabled || loading}
          onPress={onNext}
        >
          {nextButtonText ?? t('client:report.walkthrough.nextButton')}
        </Button>
      </View>
      <View aria-hidden style={[layout.rail, { backgroundColor: theme.backgroundBasicColor3 }]}>
        {translateX && (
          <Animated.View
            style={[
              layout.handle,
              { width: rail / pages, backgroundColor: theme.colorInfo300, transform: [{ translateX }] },
            ]}
          />
        )}
        {Array.from({ length: pages - 1 }, (_, i) => (
          <View key={i} level="1" style={[layout.gap, { left: step * (i + 1) + GAP * i }]} />
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  footer: { padding: PADDING, gap: 12 },
  rail: { height: 4, borderRadius: 2, overflow: 'hidden' },
  handle: { position: 'absolute', height: 4 },
  gap: { position: 'absolute', width: GAP, height: 4 },
});
