import { BackHandler } from 'react-native';
import type { Layers } from './contracts';

/** The system's own reader stays in the card that is in front. */
export const layers: Layers = {
  keepFocus: () => () => undefined,
  followFocus: () => () => () => undefined,
  hasFocus: () => true,
  enter: () => undefined,
  getCard: screen => screen,
  enterScreen: () => undefined,
  nameByTitle: () => undefined,
  enterNextPage: () => undefined,
  shut: () => () => undefined,
  leave: () => () => undefined,
  show: () => undefined,
  checkIsBeside: () => false,
  checkIsSecondPress: () => false,
  noteLed: () => undefined,
  // The system's own modal does all that.
  cover: () => () => undefined,
  takeBack: goBack => {
    const listener = BackHandler.addEventListener('hardwareBackPress', () => {
      goBack();
      return true;
    });
    return () => listener.remove();
  },
};
