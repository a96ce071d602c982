import { Dimensions, useWindowDimensions } from 'react-native';
import { LARGE_SCREEN_WIDTH } from '../../core/layout';

/** The app's one switch between the phone's layout and that of large windows. */
export const isLargeScreen = ({ width }: { width: number }) => width >= LARGE_SCREEN_WIDTH;

export const getIsLargeScreen = () => isLargeScreen(Dimensions.get('window'));

export const useIsLargeScreen = () => isLargeScreen(useWindowDimensions());
