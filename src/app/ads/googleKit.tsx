/*
 * Fits `react-native-google-mobile-ads` to the `AdsKit` interface. Consent and initialization are
 * passed on to the library, and its answers are cut down to what the interface asks for.
 * Interstitials become a small object to load, show and listen to, and the banner has its props
 * renamed.
 */
import { LogBox } from 'react-native';
import mobileAds, {
  AdEventType,
  AdsConsent,
  AdsConsentStatus,
  BannerAd,
  BannerAdSize,
  InterstitialAd,
  TestIds,
} from 'react-native-google-mobile-ads';
import { isAndroid } from '../../core/env';
import type { AdsKit, InterstitialEvent } from './kit';

/** Where nobody must be asked there is no consent to read, and the kit warns developers at each start. */
LogBox.ignoreLogs(['Failed to decode tcString undefined:', 'Failed to decode tcString null']);

/**
 * Translates the library's event names into those of the kit. An event without an entry here never
 * reaches a listener, because `isKnown` filters it out.
 */
const EVENTS = {
  [AdEventType.LOADED]: 'loaded',
  [AdEventType.OPENED]: 'opened',
  [AdEventType.CLOSED]: 'closed',
  [AdEventType.CLICKED]: 'clicked',
  [AdEventType.ERROR]: 'error',
} as const satisfies Partial<Record<AdEventType, InterstitialEvent>>;
const isKnown = (type: string): type is keyof typeof EVENTS => type in EVENTS;

export const googleKit: AdsKit = {
  updateConsent: async () => {
    const { isConsentFormAvailable, status } = await AdsConsent.requestInfoUpdate();
    // Of the possible statuses just REQUIRED counts as required; consent already obtained and an
    // unknown status both give false.
    return { isFormAvailable: isConsentFormAvailable, isRequired: status === AdsConsentStatus.REQUIRED };
  },
  showConsentForm: async () => {
    await AdsConsent.showForm();
  },
  initialize: async () => {
    await mobileAds().initialize();
  },
  getConsent: async () => ({ ...(await AdsConsent.getUserChoices()) }),
  // iOS has a permission of its own for following people from app to app, and this app never asks for it.
  getTrackingStatus: async () => (isAndroid ? 'unavailable' : 'denied'),
  testUnits: { banner: TestIds.BANNER, interstitial: TestIds.INTERSTITIAL },
  // Each call creates one advertisement, and the three functions share it, so what `listen`
  // reports belongs to what `load` and `show` act on. `unitId` is split off because the library
  // takes it apart from the request options.
  createInterstitial: ({ unitId, ...options }) => {
    const ad = InterstitialAd.createForAdRequest(unitId, options);
    return {
      load: () => ad.load(),
      show: () => ad.show(),
      // Answers the library's own function for unsubscribing, which the caller must keep to stop
      // the reports.
      listen: report =>
        ad.addAdEventsListener(({ type, payload }) => {
          if (isKnown(type)) report(EVENTS[type], payload);
        }),
    };
  },
  Banner: ({ size, unitId, requestNonPersonalizedAdsOnly, onLoaded, onFailed, onOpened, onClosed }) => (
    <BannerAd
      size={BannerAdSize[size]}
      unitId={unitId}
      requestOptions={{ requestNonPersonalizedAdsOnly }}
      onAdLoaded={onLoaded}
      onAdFailedToLoad={onFailed}
      onAdOpened={onOpened}
      onAdClosed={onClosed}
    />
  ),
};
