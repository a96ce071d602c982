import { HeaderHeightContext } from '@react-navigation/elements';
import { useContext } from 'react';

/** Of the header over the screen; 0 where there is none. */
export const useHeaderHeight = () => useContext(HeaderHeightContext) ?? 0;
