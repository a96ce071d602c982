import { useEffect, useState } from 'react';
import { Keyboard, useWindowDimensions } from 'react-native';
import { useHeaderHeight } from '../kit/useHeaderHeight';

const MARGIN = 70;

/** Of the keyboard on the screen; 0 while there is none. */
export const useKeyboardHeight = () => {
  const [height, setHeight] = useState(0);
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

/** What is left for the suggestions between the header and the toolbar. */
export const useChatSuggestionsHeight = (toolbarHeight: number) => {
  const { height } = useWindowDimensions();
  return height - toolbarHeight - useHeaderHeight() - useKeyboardHeight() - MARGIN;
};
