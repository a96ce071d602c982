import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';

/** Of the keyboard on the screen, above the system's lower bar; 0 while there is none. */
export const useKeyboardHeight = () => {
  const [height, setHeight] = useState(() => (Keyboard.isVisible() && Keyboard.metrics()?.height) || 0);
  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', event => setHeight(event.endCoordinates.height));
    const hidden = Keyboard.addListener('keyboardDidHide', () => setHeight(0));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);
  return height;
};
