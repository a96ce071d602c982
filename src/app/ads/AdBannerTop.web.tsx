/** Browsers show none above the screens. */
export const AdBannerTop = () => null;
export const useHasTopBanner = () => false;
