/*
 * Draws a round button with a picture, and shows its name in a sign for as long as it is held. A
 * long press sets isHeld and letting go clears it, which is all the state there is. The handlers
 * for this stand after the spread props, so a caller's props can't replace them.
 */
import { useState } from 'react';
import { type ImageSourcePropType, Pressable, StyleSheet } from 'react-native';
import { keepFocus } from '../keepFocus';
import { Icon, Image, NamedSign, useTheme } from '../kit';

interface Props {
  /**
   * Used when there is no image.
   */
  icon?: string;
  image?: ImageSourcePropType;
  /**
   * Read out as the button's name, and also the text of the sign.
   */
  accessibilityLabel: string;
  disabled?: boolean;
  onPress: () => void;
}

/** One of the quiet buttons under the text. */
export function Tool({ icon, image, disabled, ...rest }: Props) {
  const theme = useTheme();
  const [isHeld, setHeld] = useState(false);
  const ink = disabled ? theme.textDisabledColor : theme.textHintColor;
  return (
    <NamedSign name={rest.accessibilityLabel} isNamed={isHeld}>
      <Pressable
        accessibilityRole="button"
        {...keepFocus}
        {...rest}
        disabled={disabled}
        onLongPress={() => setHeld(true)}
        onPressOut={() => setHeld(false)}
        style={({ pressed, hovered }: { pressed: boolean; hovered?: boolean }) => [
          layout.tool,
          !disabled && hovered && { backgroundColor: theme.colorBasicTransparent200 },
          !disabled && pressed && { backgroundColor: theme.colorBasicTransparent300 },
        ]}
      >
        {image ? (
          <Image source={image} size={22} tintColor={ink} />
        ) : (
          <Icon name={icon ?? ''} size={22} fill={ink} />
        )}
      </Pressable>
    </NamedSign>
  );
}

/**
 * A radius of half the 44 points makes a circle, as long as the width is not shrunk.
 */
const layout = StyleSheet.create({
  // Below 380 points they grow narrower together.
  tool: {
    width: 44,
    height: 44,
    flexShrink: 1,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
