export { AdBanner } from './AdBanner';
export { AdBannerTop, useHasTopBanner } from './AdBannerTop';
export type { AdSize } from './kit';
export { useShouldShowAds } from './shouldShowAds';
export { showInterstitialAd, useShowInterstitialAd } from './showInterstitialAd';
export { startAds } from './startAds';
