import { useWindowDimensions } from 'react-native';
import { useHeaderHeight } from '../kit/useHeaderHeight';
import { useKeyboardHeight } from '../kit/useKeyboardHeight';

const MARGIN = 70;

/** What is left for the suggestions between the header and the toolbar. */
export const useChatSuggestionsHeight = (toolbarHeight: number) => {
  const { height } = useWindowDimensions();
  return height - toolbarHeight - useHeaderHeight() - useKeyboardHeight() - MARGIN;
};
