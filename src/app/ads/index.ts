export { AdBanner } from './AdBanner';
export type { AdSize } from './kit';
export { useShouldShowAds } from './shouldShowAds';
export { showInterstitialAd, useShowInterstitialAd } from './showInterstitialAd';
