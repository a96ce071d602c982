/*
 * Draws one toast and passes what the user does with it on to the shared store. A press or a swipe
 * only asks the store to dismiss; the store marks the toast as leaving, the card fades out, and
 * the store then drops it from the list. Pointer and focus hold the toast's time and start it anew
 * when they leave. Which toasts have come in already is kept outside the component, since a card
 * may be mounted again in another container.
 */
import { memo, useEffect, useState } from 'react';
import { AccessibilityInfo, Animated, StyleSheet, View } from 'react-native';
import { CHAR_COLORS } from '../../../core/constants';
import type { ToastKind } from '../../../core/host';
import { keepFocus } from '../../keepFocus';
import { isMotionReduced, moveToFlag } from '../../theme/motion';
import { useTheme } from '../../theme/ThemeProvider';
import { Icon } from '../Icon';
import { getFloatingSurface } from '../Popover';
import { canHover } from '../pointer';
import { getStatusTextColor } from '../statusColors';
import { Text } from '../Text';
import { TouchableOpacity } from '../Touchable';
import { useSwipeAway } from '../useSwipeAway';
import type { ShownToast, ToastOptions } from './createToasts';
import { toasts } from './toasts';

const LOOKS: Record<ToastKind, { icon: string; status: 'success' | 'danger' | 'warning' | 'info' }> = {
  success: { icon: 'checkmark-circle-2-outline', status: 'success' },
  error: { icon: 'alert-circle-outline', status: 'danger' },
  warning: { icon: 'alert-triangle-outline', status: 'warning' },
  info: { icon: 'info-outline', status: 'info' },
};

/**
 * An undefined result makes the edge take the tint of the toast's kind.
 */
const getColor = (color: ToastOptions['color']) => (typeof color === 'number' ? CHAR_COLORS[color] : color);

/**
 * The highest id that has come in, shared by all cards. The store's ids only grow, so one
 * comparison tells a new toast from one that is mounted again.
 */
let lastEntered = 0;

/** A toast comes in and is announced once, also when a modal opens or closes and another container takes it over. */
const useEntrance = ({ id, text, isLeaving }: ShownToast) => {
  // Decided in the first render, before the effect below raises the mark. With 3 entered last,
  // toast 4 starts at 0 and comes in, while toast 3 starts at 1 and stands there at once.
  const [way] = useState(() => new Animated.Value(id > lastEntered ? 0 : 1));
  useEffect(() => {
    if (id <= lastEntered) return;
    lastEntered = id;
    AccessibilityInfo.announceForAccessibility(text);
    // oxlint-disable-next-line react/exhaustive-deps -- once, as it comes in
  }, []);
  // Runs towards 1 on mount and back towards 0 when the toast leaves. The 200 ms equal the store's
  // default leaveMs: a longer way out would be cut off when the toast is removed.
  useEffect(() => {
    const run = moveToFlag(way, !isLeaving, 200);
    run.start();
    return () => run.stop();
  }, [way, isLeaving]);
  return way;
};

/**
 * The store replaces only the object of a toast that changes, so memo spares the other cards a
 * redraw.
 */
export const ToastCard = memo(function ToastCard({ toast }: { toast: ShownToast }) {
  const theme = useTheme();
  const { icon, status } = LOOKS[toast.kind];
  const tint = getStatusTextColor(theme, status);
  const way = useEntrance(toast);
  const close = () => toasts.dismiss(toast.id);
  // Serves the whole card as well as its button; without an action it just closes.
  const press = () => {
    close();
    toast.action?.onPress();
  };
  // The card takes the touch first, for its press. Once the finger has moved far enough the swipe
  // takes it over, and the card's release, and with it the action, does not come.
  const swipe = useSwipeAway({ directions: ['up', 'left', 'right'], onSwipe: close });
  const start = isMotionReduced() ? 0 : -16;
  return (
    <Animated.View {...swipe.panHandlers} style={[layout.place, swipe.style]}>
      <Animated.View
        style={{
          opacity: way,
          transform: [{ translateY: way.interpolate({ inputRange: [0, 1], outputRange: [start, 0] }) }],
        }}
      >
        <View
          role={toast.kind === 'error' ? 'alert' : undefined}
          style={[getFloatingSurface(theme), layout.card]}
          // One that comes up under a resting pointer is not pointed at: it would cover what lies there for good.
          onPointerMove={() => toasts.hold(toast.id)}
          onPointerLeave={() => toasts.release(toast.id)}
          onStartShouldSetResponder={() => true}
          onResponderRelease={press}
        >
          <View style={[layout.edge, { backgroundColor: getColor(toast.color) ?? tint }]} />
          <Icon name={icon} size={22} fill={tint} />
          {/* By ear it is only told again if it is new in the page. */}
          <Text key={toast.shownAt} category="s2" style={layout.text}>
            {toast.text}
          </Text>
          {toast.action && (
            <TouchableOpacity
              {...keepFocus}
              onFocus={() => toasts.hold(toast.id)}
              onBlur={() => toasts.release(toast.id)}
              onPress={press}
              style={layout.action}
            >
              <Text category="s2" status="primary">
                {toast.action.text}
              </Text>
              {canHover() && (
                <Text
                  category="c2"
                  appearance="hint"
                  style={[layout.key, { borderColor: theme.borderBasicColor4 }]}
                >
                  F6
                </Text>
              )}
            </TouchableOpacity>
          )}
        </View>
      </Animated.View>
    </Animated.View>
  );
});
ToastCard.displayName = 'ToastCard';

const layout = StyleSheet.create({
  place: { width: '100%', maxWidth: 440 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 48,
    paddingVertical: 12,
    paddingLeft: 16,
    paddingRight: 16,
    overflow: 'hidden',
    cursor: 'pointer',
    userSelect: 'none',
  },
  edge: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4 },
  text: { flex: 1 },
  action: { flexDirection: 'row', alignItems: 'center', gap: 6, marginLeft: 6, borderRadius: 4 },
  key: { paddingHorizontal: 4, borderWidth: 1, borderRadius: 4 },
});
