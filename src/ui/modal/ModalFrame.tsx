import type { ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, useWindowDimensions, type ViewStyle } from 'react-native';
import { isMobile } from '../../core/env';
import { closeOnPress } from '../kit/backdrop';
import { Layer, type LayerProps } from '../kit/Layer';
import { ToastContainer } from '../kit/toast';
import { type SwipeDirection, useSwipeAway } from '../kit/useSwipeAway';
import { isMotionReduced } from '../theme/motion';
import { ANIMATIONS_MAP, type AnimationName, fade } from './animations';
import { useLetGo } from './useLetGo';
import type { Presence } from './usePresence';

type OwnByFrame = 'visible' | 'isOpen' | 'onClose' | 'onDismiss' | 'style';

export interface ModalFrameProps extends Omit<LayerProps, OwnByFrame> {
  shows: boolean;
  presence: Presence;
  /** A press on the backdrop, the system's back button, or Escape. */
  onDismiss?: () => void;
  /** false: only the content itself can close the modal, and Escape. */
  dismissOnBackdropPress?: boolean;
  animation?: AnimationName;
  swipeDirection?: SwipeDirection | readonly SwipeDirection[];
  onSwipeComplete?: (direction: SwipeDirection) => void;
  /** Lets lists inside the modal scroll before the swipe takes hold. */
  propagateSwipe?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

function Backdrop({ shows, way, dismiss }: { shows: boolean; way: Animated.Value; dismiss?: () => void }) {
  const ref = useLetGo(shows);
  return (
    <Animated.View
      ref={ref}
      {...closeOnPress(dismiss)}
      style={[StyleSheet.absoluteFill, layout.backdrop, { opacity: way }]}
    />
  );
}

/** Backdrop, movement and place of a modal; it lives from the modal's first moment on screen to its last. */
export function ModalFrame({
  shows,
  presence: { way, isOnScreen, onGone },
  onDismiss,
  dismissOnBackdropPress = true,
  animation,
  swipeDirection = [],
  onSwipeComplete,
  propagateSwipe,
  style,
  children,
  ...rest
}: ModalFrameProps) {
  const window = useWindowDimensions();
  const swipe = useSwipeAway({
    directions: typeof swipeDirection === 'string' ? [swipeDirection] : swipeDirection,
    onSwipe: onSwipeComplete,
    yields: propagateSwipe,
  });
  const close = () => {
    if (shows) onDismiss?.();
  };
  const dismiss = dismissOnBackdropPress ? close : undefined;
  const motion = (animation && !isMotionReduced() && ANIMATIONS_MAP[animation]) || fade;
  return (
    <Layer
      {...rest}
      isOpen={shows}
      visible={isOnScreen}
      onClose={dismiss}
      onEscape={close}
      onDismiss={onGone}
    >
      <Backdrop shows={shows} way={way} dismiss={dismiss} />
      <Animated.View
        {...swipe.panHandlers}
        pointerEvents={shows ? 'box-none' : 'none'}
        style={[StyleSheet.absoluteFill, swipe.style]}
      >
        <Animated.View pointerEvents="box-none" style={[layout.content, style, motion(way, window)]}>
          {children}
        </Animated.View>
      </Animated.View>
      {/* A phone draws a modal above everything in the app, toasts included. */}
      {isMobile && <ToastContainer />}
    </Layer>
  );
}

const layout = StyleSheet.create({
  // Dark enough for white text on it, whatever lies below.
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  content: { flex: 1, justifyContent: 'center', margin: 20 },
});
