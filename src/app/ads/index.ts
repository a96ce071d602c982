export { AdBanner, type AdBannerProps, type AdSize } from './AdBanner';
export { useShouldShowAds } from './shouldShowAds';
export { showInterstitialAd } from './showInterstitialAd';
