import {
  Children,
  createContext,
  memo,
  type ReactNode,
  type Ref,
  useContext,
  useEffect,
  useRef,
} from 'react';
import {
  type View as PlatformView,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { isWeb } from '../../core/env';
import { useTheme } from '../theme/ThemeProvider';
import { moveFocusWithArrows, pressOnSpace } from './keys';
import { Popover, type PopoverProps } from './Popover';
import { Text } from './Text';

/** The place of an entry in a menu or select. */
export class IndexPath {
  constructor(
    readonly row: number,
    readonly section?: number,
  ) {}
}

interface Entry {
  role: 'menuitem' | 'option';
  selected?: boolean;
  onPick?: () => void;
}
const EntryContext = createContext<Entry>({ role: 'menuitem' });

// The shared types lack the role of a list of choices.
const LISTBOX: object = { role: 'listbox' };
const MENU = { role: 'menu' } as const;

interface EntriesProps extends Omit<ViewProps, 'role'> {
  role: Entry['role'];
  onPick: (index: IndexPath) => void;
  isSelected?: (row: number) => boolean;
  ref?: Ref<PlatformView>;
}

/** Tells each child its place and what a press on it does. */
export function Entries({ role, onPick, isSelected, style, children, ...rest }: EntriesProps) {
  return (
    <View
      {...rest}
      {...moveFocusWithArrows}
      {...(role === 'option' ? LISTBOX : MENU)}
      style={[layout.entries, style]}
    >
      {Children.toArray(children).map((child, row) => (
        <EntryContext.Provider
          key={row}
          value={{ role, selected: isSelected?.(row), onPick: () => onPick(new IndexPath(row)) }}
        >
          {child}
        </EntryContext.Provider>
      ))}
    </View>
  );
}

interface MenuItemProps extends Omit<PressableProps, 'children' | 'style' | 'role'> {
  title?: ReactNode | (() => ReactNode);
  accessoryLeft?: () => ReactNode;
  accessoryRight?: () => ReactNode;
  selected?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

export const MenuItem = memo(function MenuItem({
  title,
  accessoryLeft,
  accessoryRight,
  selected: ownSelected,
  disabled,
  onPress,
  style,
  ...rest
}: MenuItemProps) {
  const theme = useTheme();
  const { role, selected = ownSelected, onPick } = useContext(EntryContext);
  const frame = useRef<PlatformView>(null);
  useEffect(() => {
    // After the layer, in its own effect, has noted where the focus came from.
    const wait = selected && isWeb && setTimeout(() => frame.current?.focus(), 0);
    return () => clearTimeout(wait || undefined);
  }, [selected]);

  return (
    <Pressable
      ref={frame}
      {...pressOnSpace}
      {...rest}
      role={role}
      aria-selected={role === 'option' ? !!selected : undefined}
      disabled={disabled}
      onPress={event => {
        onPress?.(event);
        onPick?.();
      }}
      style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
        layout.entry,
        selected && { backgroundColor: theme.colorPrimaryTransparent200 },
        (pressed || hovered) && { backgroundColor: theme[`colorBasicTransparent${pressed ? 300 : 200}`] },
        style,
      ]}
    >
      {accessoryLeft?.()}
      <View style={layout.title}>
        {typeof title === 'string' ? (
          <Text category={selected ? 's1' : 'p1'} color={disabled && theme.textDisabledColor}>
            {title}
          </Text>
        ) : typeof title === 'function' ? (
          title()
        ) : (
          title
        )}
      </View>
      {accessoryRight?.()}
    </Pressable>
  );
});
MenuItem.displayName = 'MenuItem';

interface OverflowMenuProps extends PopoverProps {
  onSelect?: (index: IndexPath) => void;
}

/** A pick closes the menu: through `onSelect` when the caller takes it, else by itself. */
export const OverflowMenu = memo(function OverflowMenu({ onSelect, children, ...rest }: OverflowMenuProps) {
  return (
    <Popover placement="bottom end" {...rest}>
      <Entries role="menuitem" onPick={index => (onSelect ? onSelect(index) : rest.onBackdropPress?.())}>
        {children}
      </Entries>
    </Popover>
  );
});
OverflowMenu.displayName = 'OverflowMenu';

const layout = StyleSheet.create({
  entries: { padding: 4, minWidth: 180 },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 44,
    paddingHorizontal: 10,
    paddingVertical: 8,
    borderRadius: 8,
    // The entries stand too close for a ring around them.
    outlineOffset: -2,
  },
  title: { flexGrow: 1, flexShrink: 1 },
});
