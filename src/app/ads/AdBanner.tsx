import type { ComponentProps, FunctionComponent } from 'react';
import type { View } from '../../ui/kit';

const SIZES = {
  BANNER: 'BANNER',
  ANCHORED_ADAPTIVE_BANNER: 'ANCHORED_ADAPTIVE_BANNER',
  MEDIUM_RECTANGLE: 'MEDIUM_RECTANGLE',
} as const;
export type AdSize = keyof typeof SIZES;

export interface AdBannerProps extends ComponentProps<typeof View> {
  size?: AdSize;
  /** Kept free until the banner tells its own height; 50 when absent. */
  baseHeight?: number;
}

const Nothing: FunctionComponent<AdBannerProps> = () => null;

/** Takes no room: no build holds an ads kit. */
export const AdBanner = Object.assign(Nothing, { AdSize: SIZES });
