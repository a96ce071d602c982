import { useEffect } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsConnected } from '../../core/connectivity';
import { isMobile } from '../../core/env';
import { toasts } from '../../ui/kit/toast/toasts';
import { AdBanner } from './AdBanner';
import { useShouldShowAds } from './shouldShowAds';

const HEIGHT = 50;
const AROUND = 20;

/** Then the screens below need not keep clear of the phone's upper edge. */
export const useHasTopBanner = () => useShouldShowAds() && isMobile;

/** Above every screen of a phone; toasts appear below it. */
export function AdBannerTop() {
  const { top } = useSafeAreaInsets();
  const isConnected = useIsConnected();
  const isShown = useHasTopBanner();
  useEffect(() => {
    toasts.setCustomOptions({ position: isShown ? top + AROUND + HEIGHT : undefined });
  }, [top, isShown]);
  if (!isShown) return null;
  return (
    <AdBanner
      level="4"
      mt={isConnected ? top : 10} // the offline bar covers the edge
      mb={10}
      size={AdBanner.AdSize.ANCHORED_ADAPTIVE_BANNER}
      baseHeight={HEIGHT}
    />
  );
}
