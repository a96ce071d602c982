import type { ReactNode } from 'react';
import type { ScreenOptions } from '../screenOptions';
import { HeaderLeftModal } from './HeaderLeft';
import { HeaderRightModal, OnPicture } from './icons';

const draw = (sign: ReactNode) => <OnPicture value>{sign}</OnPicture>;

/** A header without a ground, whose signs bring one of their own: below them lies a picture. */
export const OVER_PICTURE: ScreenOptions = {
  headerTransparent: true,
  // The headers' own ground would cover what a transparent one is to show.
  headerStyle: { backgroundColor: 'transparent' },
  headerLeft: () => draw(<HeaderLeftModal />),
  headerRight: () => draw(<HeaderRightModal />),
};
