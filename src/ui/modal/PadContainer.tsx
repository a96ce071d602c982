import { type ReactNode, type RefObject, useContext, useEffect, useState } from 'react';
import { type View as PlatformView, StyleSheet, useWindowDimensions } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { SHEET_WIDTH } from '../../core/layout';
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
  /** From then on the pad can take the focus. */
  onShow?: () => void;
  accessibilityLabel?: string;
  /** In a large window the pad stands above it, at its left end. */
  over?: RefObject<PlatformView | null>;
  children?: ReactNode;
}

const HEIGHT = 450;
const GAP = 8;

/** Where the pad of a large window stands; nothing until that is known. */
const usePlace = (over: Props['over'], isWanted: boolean) => {
  const window = useWindowDimensions();
  const [edge, setEdge] = useState<{ x: number; y: number }>();
  useEffect(() => {
    if (isWanted) over?.current?.measureInWindow((x, y) => setEdge({ x, y }));
  }, [over, isWanted, window.width, window.height]);
  if (!over) return layout.centred;
  return (
    edge && {
      marginLeft: edge.x + GAP,
      // Above it, as far as the window's height allows.
      marginBottom: Math.max(GAP, window.height - Math.max(edge.y, HEIGHT + GAP) + GAP),
    }
  );
};

/** A sheet from below, as wide as a phone; a small pad in a large window. */
export function PadContainer({ visible, onDismiss, onShow, accessibilityLabel, over, children }: Props) {
  const isLarge = useIsLargeScreen();
  const place = usePlace(over, isLarge && visible);
  const insets = useContext(SafeAreaInsetsContext);
  // A modal lies over the phone's own lower bar, which would take the presses on the last row.
  const clear = insets && {
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
    paddingRight: insets.right,
  };
  return (
    <RawModal
      visible={visible && (!isLarge || !!place)}
      onDismiss={onDismiss}
      onShow={onShow}
      animation={ANIMATIONS.SLIDE_UP}
      swipeDirection="down"
      onSwipeComplete={onDismiss}
      propagateSwipe
      accessibilityLabel={accessibilityLabel}
      style={layout.place}
    >
      <View level="2" style={[layout.pad, isLarge ? [layout.small, place] : clear]}>
        {children}
      </View>
    </RawModal>
  );
}

const layout = StyleSheet.create({
  handle: { alignSelf: 'center', width: '40%', height: 5, borderRadius: 3, marginTop: 8 },
  place: { margin: 0, justifyContent: 'flex-end' },
  pad: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: SHEET_WIDTH,
    maxHeight: '100%',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    overflow: 'hidden',
  },
  small: { alignSelf: 'flex-start', width: 300, height: HEIGHT, borderRadius: 16 },
  centred: { alignSelf: 'center', marginBottom: 24 },
});
