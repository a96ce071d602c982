import { Dimensions, useWindowDimensions } from 'react-native';
import { DRAWER_WIDTH, getDrawerWidth, LARGE_SCREEN_WIDTH } from '../../core/layout';

/** The app's one switch between the phone's layout and that of large windows. */
export const isLargeScreen = ({ width }: { width: number }) => width >= LARGE_SCREEN_WIDTH;

/** @public */
export const getIsLargeScreen = () => isLargeScreen(Dimensions.get('window'));

export const useIsLargeScreen = () => isLargeScreen(useWindowDimensions());

/** In the drawers of a very small window the buttons and their words need the room of the picture beside them. */
export const useIsDrawerNarrow = () => getDrawerWidth(useWindowDimensions().width) < DRAWER_WIDTH;
