/*
 * Draws one pressable cell of the calendar's grid from flags that the calendar works out. It holds
 * no state: focus, selection and limits all come in as props.
 */
import type { ReactNode, Ref } from 'react';
import { type View as PlatformView, Pressable, StyleSheet } from 'react-native';
import { isWeb } from '../../../core/env';
import { pressOnSpace } from '../../kit/keys';
import { Text } from '../../kit/Text';
import { useTheme } from '../../theme/ThemeProvider';

interface Props {
  /**
   * Read out in place of what is drawn, which may be a bare number.
   */
  spoken: string;
  /** In front: the one cell that Tab finds. */
  isReached: boolean;
  isSelected: boolean;
  /** Of this day, month or year. */
  isNow: boolean;
  /** Of the page before or after. */
  isOutside: boolean;
  disabled: boolean;
  onPress: () => void;
  children: ReactNode;
  /**
   * The calendar passes it to the reached cell only, to move the focus there after a key.
   */
  ref?: Ref<PlatformView>;
}

// The shared types lack the role.
const CELL: object = isWeb ? { role: 'gridcell' } : { role: 'button' };

export function CalendarCell({
  spoken,
  isReached,
  isSelected,
  isNow,
  isOutside,
  disabled,
  onPress,
  children,
  ref,
}: Props) {
  const theme = useTheme();
  // The order counts: a selected cell lies on the primary colour, so its ink wins even if it is
  // disabled or outside. Undefined leaves the colour to `Text`.
  const getInk = () => {
    if (isSelected) return theme.textControlColor;
    if (disabled) return theme.textDisabledColor;
    if (isOutside) return theme.textHintColor;
    return isNow ? theme.textPrimaryColor : undefined;
  };
  // A disabled cell can still be focused, but has no `onPress`. Content that is not a string is
  // drawn as given, without ink or weight from here.
  return (
    <Pressable
      ref={ref}
      {...pressOnSpace}
      {...CELL}
      accessibilityLabel={spoken}
      aria-selected={isSelected}
      // Not disabled for the platform: the arrow keys pass through it.
      aria-disabled={disabled}
      tabIndex={isReached ? 0 : -1}
      onPress={disabled ? undefined : onPress}
      style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
        layout.cell,
        isNow && { borderColor: theme.textPrimaryColor },
        !disabled && (pressed || hovered) && { backgroundColor: theme.colorBasicTransparent200 },
        isSelected && { backgroundColor: theme.colorPrimary500 },
      ]}
    >
      {typeof children === 'string' ? (
        <Text category={isSelected || isNow ? 's2' : 'p2'} color={getInk()} style={layout.number}>
          {children}
        </Text>
      ) : (
        children
      )}
    </Pressable>
  );
}

/**
 * The border is there but transparent, so that colouring it for the current day shifts nothing.
 * The negative offset draws the focus outline inside the cell.
 */
const layout = StyleSheet.create({
  cell: {
    flex: 1,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 10,
    outlineOffset: -2,
  },
  number: { fontVariant: ['tabular-nums'] },
});
