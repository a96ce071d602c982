import { type ComponentType, memo, type Ref } from 'react';
import {
  TouchableHighlight as PlatformHighlight,
  type View as PlatformView,
  Pressable,
  type TouchableHighlightProps,
  type TouchableOpacityProps,
  View,
  type ViewProps,
} from 'react-native';
import { getPressKeys, getTabStop } from './keys';
import { TouchMargin } from './TouchMargin';

type Handle = { ref?: Ref<PlatformView> };

/** Without a handler there is nothing to press: a screen reader must not call the content a disabled button. */
const isPressable = ({ onPress, onLongPress }: { onPress?: unknown; onLongPress?: unknown }) =>
  !!(onPress || onLongPress);

export type KitTouchableProps = TouchableOpacityProps &
  Handle & {
    /** Its ground while a pointer rests on it. */
    hoverColor?: string;
  };

export const TouchableOpacity = memo(function TouchableOpacity(props: KitTouchableProps) {
  if (!isPressable(props)) return <Plain {...props} />;
  const { activeOpacity = 0.6, hoverColor, style, disabled, accessibilityRole, children, ...rest } = props;
  const role = rest.role ? undefined : (accessibilityRole ?? 'button');
  return (
    <Pressable
      accessibilityRole={role}
      {...getPressKeys(rest.role ?? role)}
      {...getTabStop(rest)}
      {...rest}
      disabled={!!disabled}
      style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
        style,
        hovered && !!hoverColor && { backgroundColor: hoverColor },
        pressed && { opacity: activeOpacity },
      ]}
    >
      <TouchMargin size={rest.hitSlop} />
      {children}
    </Pressable>
  );
});
TouchableOpacity.displayName = 'TouchableOpacity';

export const TouchableHighlight = memo(function TouchableHighlight(props: TouchableHighlightProps & Handle) {
  if (!isPressable(props)) return <Plain {...props} />;
  return <PlatformHighlight accessibilityRole="button" {...props} disabled={!!props.disabled} />;
});
TouchableHighlight.displayName = 'TouchableHighlight';

/** What only a touchable knows is left out by the platform's view. */
const Plain = View as ComponentType<ViewProps & Handle>;
