import { type ReactElement, type ReactNode, type RefObject, useEffect, useId, useRef, useState } from 'react';
import {
  Animated,
  Dimensions,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { isAndroid } from '../../core/env';
import { useLatest } from '../form/fieldHooks';
import { isMotionReduced, useFlagAnimation } from '../theme/motion';
import { closeOnPress } from './backdrop';
import { Layer, useWindowInsets } from './Layer';
import { EDGE, type Frame, type Placement, placeLayer, type Size } from './placement';

export interface AnchoredProps {
  /** Draws what the layer hangs from. */
  anchor: () => ReactElement | null;
  /** Of the view around the anchor. */
  anchorStyle?: StyleProp<ViewStyle>;
  visible?: boolean;
  /** A press beside the layer, Escape, or the phone's back button. */
  onBackdropPress?: () => void;
  placement?: Placement;
  accessibilityLabel?: string;
  /** There is only text to read in it: that is its name, and the layer itself has the focus. */
  isText?: boolean;
  children?: ReactNode;
}

interface Props extends AnchoredProps {
  /** At least as wide as the anchor. */
  fillsAnchor?: boolean;
  layerStyle?: StyleProp<ViewStyle>;
}

/**
 * What hangs from another element and floats above the screen. The platform's modal gives the place above everything,
 * keeps the focus inside, and hands it back to the anchor at the end.
 */
export function AnchoredLayer({ anchor, anchorStyle, visible, ...layer }: Props) {
  const anchorRef = useRef<View>(null);
  return (
    <>
      <View ref={anchorRef} collapsable={false} style={anchorStyle}>
        {anchor()}
      </View>
      {visible && <Hanging {...layer} anchorRef={anchorRef} />}
    </>
  );
}

function Hanging({
  anchorRef,
  onBackdropPress,
  placement = 'bottom',
  fillsAnchor,
  layerStyle,
  accessibilityLabel,
  isText,
  children,
}: Omit<Props, 'anchor' | 'anchorStyle' | 'visible'> & { anchorRef: RefObject<View | null> }) {
  const id = useId();
  const window = useWindowDimensions();
  const bars = useWindowInsets();
  const [frame, setFrame] = useState<Frame>();
  const [size, setSize] = useState<Size>();
  const close = useLatest(onBackdropPress);
  useEffect(() => {
    // What it hangs from moves without a word: new messages push a chat up, Android puts the keyboard away.
    let next: number;
    let former: Frame | undefined;
    const keep = (x: number, y: number, width: number, height: number) => {
      if (former && former.x === x && former.y === y && former.width === width && former.height === height)
        return;
      if (former && (y + height < 0 || y > Dimensions.get('window').height)) close.current?.();
      former = { x, y, width, height };
      setFrame(former);
    };
    const follow = () => {
      const anchor = anchorRef.current;
      // Android's window begins below the status bar, and the layer above it.
      if (isAndroid) anchor?.measure((_x, _y, width, height, x, y) => keep(x, y, width, height));
      else anchor?.measureInWindow(keep);
      next = requestAnimationFrame(follow);
    };
    follow();
    return () => cancelAnimationFrame(next);
  }, [anchorRef, close]);

  const place = frame && size && placeLayer(frame, size, window, placement, bars);
  const shown = useFlagAnimation(!!place, 150);
  const way = isMotionReduced() ? 0 : 8;
  return (
    <Layer
      onClose={onBackdropPress}
      accessibilityLabel={accessibilityLabel}
      {...(isText && { 'aria-labelledby': id, tabIndex: -1 })}
    >
      <View {...closeOnPress(onBackdropPress)} style={StyleSheet.absoluteFill} />
      <Animated.View
        id={id}
        onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
        style={[
          styles.layer,
          { maxWidth: window.width - 2 * EDGE, maxHeight: place?.maxHeight },
          fillsAnchor && { minWidth: frame?.width },
          layerStyle,
          {
            opacity: shown,
            // Moved instead of placed: a left edge near the window's end would squeeze the layer.
            transform: [
              { translateX: place?.x ?? 0 },
              {
                translateY: shown.interpolate({
                  inputRange: [0, 1],
                  outputRange: [(place?.y ?? 0) + (place?.isAbove ? way : -way), place?.y ?? 0],
                }),
              },
            ],
          },
        ]}
      >
        {children}
      </Animated.View>
    </Layer>
  );
}

const styles = StyleSheet.create({ layer: { position: 'absolute', top: 0, left: 0 } });
