import { TurboModuleRegistry } from 'react-native';
import type { AdsKit } from './kit';

/** A build without the host's app id lacks the kit's native half, and then its code can't even be loaded. */
const hasAds = !!TurboModuleRegistry.get('RNGoogleMobileAdsModule');

export const phoneKit: AdsKit | undefined = hasAds
  ? (require('./googleKit') as typeof import('./googleKit')).googleKit
  : undefined;
