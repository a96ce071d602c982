import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useIsLargeScreen } from '../kit/largeScreen';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';
import { ANIMATIONS } from './animations';
import { RawModal } from './RawModal';

/** Tells that a sheet from below can be drawn down again; in a large window nothing is drawn down. */
export function Handle() {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  return isLarge ? null : (
    <View style={[layout.handle, { backgroundColor: theme.colorBasicTransparent500 }]} />
  );
}

interface Props {
  visible: boolean;
  /** A swipe down, a press outside, the back button or Escape. */
  onDismiss: () => void;
  accessibilityLabel?: string;
  children?: ReactNode;
}

/** A sheet from below: as wide as a phone, and a small pad at the lower edge of a large window. */
export function PadContainer({ visible, onDismiss, accessibilityLabel, children }: Props) {
  const isLarge = useIsLargeScreen();
  return (
    <RawModal
      visible={visible}
      onDismiss={onDismiss}
      animation={ANIMATIONS.SLIDE_UP}
      swipeDirection="down"
      onSwipeComplete={onDismiss}
      propagateSwipe
      accessibilityLabel={accessibilityLabel}
      style={layout.place}
    >
      <View level="2" style={[layout.pad, isLarge && layout.small]}>
        {children}
      </View>
    </RawModal>
  );
}

const layout = StyleSheet.create({
  handle: { alignSelf: 'center', width: '40%', height: 5, borderRadius: 3, marginTop: 8 },
  place: { margin: 0, justifyContent: 'flex-end' },
  pad: { width: '100%', borderTopLeftRadius: 16, borderTopRightRadius: 16, overflow: 'hidden' },
  small: { width: 300, height: 450, alignSelf: 'center', borderRadius: 16, marginBottom: 24 },
});
