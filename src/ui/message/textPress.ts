import type { TextProps } from 'react-native';

/** Key events reach a component in browsers only; the shared types do not know them. */
interface KeyPress {
  key: string;
  preventDefault(): void;
  stopPropagation(): void;
}

/** Makes a stretch of text a link or a button, for the keyboard too: browsers give texts no keys of their own. */
export const pressText = (role: 'link' | 'button', press: () => void): TextProps => {
  const keyboard = {
    tabIndex: 0,
    onKeyDown: (event: KeyPress) => {
      if (event.key !== 'Enter' && (role === 'link' || event.key !== ' ')) return;
      event.preventDefault();
      event.stopPropagation();
      press();
    },
  };
  return { accessibilityRole: role, onPress: press, ...keyboard };
};
