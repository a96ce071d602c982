/*
 * Shows a banner advertisement inside a view that reserves its height beforehand. `OptionalBanner`
 * decides whether there is anything to draw, and `Banner` asks the kit for an advertisement once
 * the session reports that advertisements are initialized. `useRemount` takes the banner away for
 * a second when the connection returns, which makes a new one load.
 */
import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { logEvent } from '../../core/analytics';
import { useIsConnected } from '../../core/connectivity';
import buildConfig, { isProd } from '../../core/env';
import { logError } from '../../core/errors';
import { read } from '../../core/errorTexts';
import { type AppState, useSelector } from '../../core/store';
import { SECOND } from '../../core/time';
import { View } from '../../ui/kit/View';
import { type AdSize, type AdsKit, adsKit } from './kit';
import { useCanShowPersonalizedAds } from './personalized';
import { useShouldShowAds } from './shouldShowAds';

interface AdBannerProps extends Omit<ComponentProps<typeof View>, 'children'> {
  size?: AdSize;
  /** Kept free until the banner tells its own height; 50 when absent. */
  baseHeight?: number;
  kit?: AdsKit;
}

const SIZES = {
  BANNER: 'BANNER',
  ANCHORED_ADAPTIVE_BANNER: 'ANCHORED_ADAPTIVE_BANNER',
  MEDIUM_RECTANGLE: 'MEDIUM_RECTANGLE',
} as const;

/** A banner that lost its connection shows nothing new by itself: it is taken away, and a new one comes. */
const useRemount = () => {
  const isConnected = useIsConnected();
  // Starting from the present state keeps the first run of the effect from counting as a return of
  // the connection.
  const last = useRef(isConnected);
  const [isAway, setAway] = useState(false);
  useEffect(() => {
    const isBack = !last.current && isConnected;
    last.current = isConnected;
    // A loss of the connection comes through here too, with false, so the old banner stays until
    // the return. If the connection drops again within the second, the cleanup stops the timer and
    // this line ends the absence.
    setAway(!!isBack);
    if (!isBack) return undefined;
    const timer = setTimeout(() => setAway(false), SECOND);
    return () => clearTimeout(timer);
  }, [isConnected]);
  return isAway;
};

function Banner({
  kit,
  size = SIZES.BANNER,
  baseHeight = 50,
  style,
  ...rest
}: AdBannerProps & { kit: AdsKit }) {
  // `baseHeight` counts for the first render alone; afterwards each loaded banner sets its own
  // height. The view keeps that height while the banner is away, so the content around it does not
  // jump.
  const [minHeight, setMinHeight] = useState(baseHeight);
  const isInitialized = useSelector((state: AppState) => state.session.adsInitialized);
  const isPersonalized = useCanShowPersonalizedAds(kit);
  const isAway = useRemount();
  return (
    <View {...rest} style={[style, { minHeight }]}>
      {isInitialized && !isAway && (
        <kit.Banner
          unitId={isProd ? buildConfig.ANDROID_BANNER_CAMPAIGN : kit.testUnits.banner}
          size={size}
          requestNonPersonalizedAdsOnly={!isPersonalized}
          onLoaded={({ height }) => {
            logEvent('AD_BANNER_LOADED');
            setMinHeight(height);
          }}
          onFailed={error => {
            logEvent('AD_BANNER_FAILED', { error: read(error, 'code') });
            logError(error, 'AdBanner onAdFailedToLoad');
          }}
          onOpened={() => logEvent('AD_BANNER_OPENED')}
          onClosed={() => logEvent('AD_BANNER_CLOSED')}
        />
      )}
    </View>
  );
}

/**
 * This check stands in a component of its own so that the hooks of `Banner` run just when there is
 * a kit and advertisements are wanted.
 */
function OptionalBanner({ kit = adsKit, ...rest }: AdBannerProps) {
  const shouldShow = useShouldShowAds();
  return kit && shouldShow ? <Banner kit={kit} {...rest} /> : null;
}

/** Takes no room for who sees no advertisements. */
export const AdBanner = Object.assign(OptionalBanner, { AdSize: SIZES });
