/*
 * Puts a list of offers above or below a text input and keeps track of whether it is open. Focus
 * and typing open it; a pick, Escape or, on the web, focus leaving the frame closes it. On the web
 * the focus moves between input and offers by looking up their roles inside the frame, so those
 * roles are part of how the keys work.
 */
import { Children, memo, type ReactNode, useRef, useState } from 'react';
import {
  View as PlatformView,
  ScrollView,
  type StyleProp,
  StyleSheet,
  type TextInputKeyPressEvent,
  type ViewStyle,
} from 'react-native';
import { isWeb } from '../../core/env';
import { Input, type InputProps } from '../form/inputs/Input';
import { Entries } from '../kit/Menu';
import { getFloatingSurface } from '../kit/Popover';
import { Text } from '../kit/Text';
import { useTheme } from '../theme/ThemeProvider';

export { MenuItem as AutocompleteItem } from '../kit/Menu';

interface AutocompleteProps extends Omit<InputProps, 'style' | 'onSelect'> {
  /** `AutocompleteItem` elements: what fits the text. */
  children?: ReactNode;
  /**
   * Gets the row of the picked entry, not its text; putting that text into the input is up to the
   * caller.
   */
  onSelect?: (index: number) => void;
  label?: string | (() => ReactNode);
  size?: keyof typeof HEIGHTS;
  placement?: 'top' | 'bottom';
  style?: StyleProp<ViewStyle>;
}

const HEIGHTS = { small: 36, medium: 44, large: 50 };
// Read out as a field with a list of its own.
const COMBOBOX: object = { role: 'combobox', 'aria-autocomplete': 'list', 'aria-haspopup': 'listbox' };

/**
 * Gives the first element with the role inside this frame, so a second field on the page is not
 * touched. On phones it gives undefined, and the focus calls do nothing.
 */
const findEntry = (frame: PlatformView | null, role: string) =>
  isWeb ? (frame as HTMLElement | null)?.querySelector<HTMLElement>(`[role=${role}]`) : undefined;

/** An input that offers what its text may become; the down arrow leads into the offers, Escape closes them. */
export const Autocomplete = memo(function Autocomplete({
  children,
  onSelect,
  label,
  size = 'medium',
  placement = 'bottom',
  style,
  onFocus,
  onChangeText,
  ...rest
}: AutocompleteProps) {
  const theme = useTheme();
  const frame = useRef<PlatformView>(null);
  const [isOpen, setOpen] = useState(false);
  // The focus goes first: coming back from an offer it runs the input's `onFocus`, which opens the
  // list, and the `setOpen(false)` after it has the last word. The other way round the list would
  // stay open.
  const close = () => {
    findEntry(frame.current, 'combobox')?.focus();
    setOpen(false);
  };
  // False while closed or without children, which also makes `aria-expanded` false for an open but
  // empty list.
  const offers = isOpen && Children.count(children) > 0 && (
    <ScrollView keyboardShouldPersistTaps="handled" style={[getFloatingSurface(theme), layout.offers]}>
      <Entries
        role="option"
        onPick={({ row }) => {
          close();
          onSelect?.(row);
        }}
      >
        {children}
      </Entries>
    </ScrollView>
  );

  /** The input keeps its keys to itself, so that these two get different ones. */
  const steerInput = ({ nativeEvent: { key } }: TextInputKeyPressEvent) => {
    if (key === 'ArrowDown') findEntry(frame.current, 'option')?.focus();
    if (key === 'Escape') close();
  };
  const steerOffers: object = isWeb
    ? {
        onKeyDown: ({ key }: KeyboardEvent) => key === 'Escape' && close(),
        onBlur: ({ relatedTarget }: FocusEvent) => {
          // Blur bubbles up from input and offers alike, so moving from one to the other must not
          // close the list. `relatedTarget` is null when nothing else takes the focus; that counts
          // as outside.
          const isInside = (frame.current as unknown as HTMLElement).contains(relatedTarget as Node | null);
          if (!isInside) setOpen(false);
        },
      }
    : {};

  return (
    <PlatformView ref={frame} style={[layout.frame, style]} {...steerOffers}>
      {typeof label === 'function' ? label() : !!label && <Text category="label">{label}</Text>}
      {placement === 'top' && offers}
      <Input
        accessibilityLabel={typeof label === 'string' ? label : undefined}
        {...rest}
        {...COMBOBOX}
        aria-expanded={!!offers}
        onKeyPress={steerInput}
        style={{ minHeight: HEIGHTS[size] }}
        onFocus={event => {
          setOpen(true);
          onFocus?.(event);
        }}
        onChangeText={text => {
          setOpen(true);
          onChangeText?.(text);
        }}
      />
      {placement === 'bottom' && offers}
    </PlatformView>
  );
});
Autocomplete.displayName = 'Autocomplete';

const layout = StyleSheet.create({ frame: { gap: 5 }, offers: { maxHeight: 228 } });
