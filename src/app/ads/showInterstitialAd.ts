/*
 * Connects one interstitials object, made when the module loads, to the app's clock, store and
 * status bar. The hook hands it an advertisement and a period once the kit, the remote settings,
 * the initialization and the user's record all permit it. Screens call showInterstitialAd with
 * what is to happen next. The time of the last show lives in the store, not here.
 */
import { useEffect } from 'react';
import { StatusBar } from 'react-native';
import { REMOTE_CONFIG } from '../../core/clientConstants';
import { getSyncTimestamp } from '../../core/clock';
import { useRemoteConfig } from '../../core/cloud';
import buildConfig, { isIOS, isProd } from '../../core/env';
import { type AppState, setLastInterstitialShow, store, useSelector } from '../../core/store';
import { MINUTE, SECOND } from '../../core/time';
import { createInterstitials } from './interstitials';
import { adsKit } from './kit';
import { useCanShowPersonalizedAds } from './personalized';
import { useShouldShowAds } from './shouldShowAds';

const now = () => getSyncTimestamp().getTime();
const getLastShow = () => store.getState().zund.lastInterstitialShow;
const setLastShow = (time: number) => void store.dispatch(setLastInterstitialShow(time));

const interstitials = createInterstitials({
  now,
  getLastShow,
  setLastShow,
  setStatusBarHidden: hidden => StatusBar.setHidden(hidden, 'none'),
});
export const showInterstitialAd = interstitials.show;

/** Nothing for -1, which turns them off. */
export const readPeriod = (seconds: number) => {
  if (seconds === -1) return undefined;
  // 90 gives 90 * SECOND, while 0, which also stands for a missing setting, gives ten minutes.
  return seconds ? seconds * SECOND : 10 * MINUTE;
};

const getUnitId = (testUnit: string) => {
  if (!isProd) return testUnit;
  return isIOS ? buildConfig.IOS_INTERSTITIAL : buildConfig.ANDROID_INTERSTITIAL;
};

/** Keeps an advertisement at hand for as long as somebody is signed in. */
export const useShowInterstitialAd = (kit = adsKit) => {
  const period = readPeriod(useRemoteConfig()[REMOTE_CONFIG.ADS_INTERSTITIAL_FREQ_SEC]?.asNumber() ?? 0);
  const isInitialized = useSelector((state: AppState) => state.session.adsInitialized);
  const isFirst = useSelector((state: AppState) => !state.zund.lastInterstitialShow);
  const shouldShow = useShouldShowAds();
  const isPersonalized = useCanShowPersonalizedAds(kit);

  // The time stored lies one period ahead of now, which makes the first wait twice as long. Once
  // it is stored isFirst turns false, so a later start doesn't push it on again.
  useEffect(() => {
    // A newcomer has two periods of peace.
    if (kit && period && isFirst) setLastShow(now() + period);
  }, [kit, period, isFirst]);

  // What start returns is the effect's cleanup, which React runs before the next advertisement is
  // made. The choice of personalization is part of the request, so a change of it needs a new
  // advertisement.
  useEffect(() => {
    if (!kit || !period || !isInitialized || !shouldShow) return undefined;
    const unitId = getUnitId(kit.testUnits.interstitial);
    const ad = kit.createInterstitial({ unitId, requestNonPersonalizedAdsOnly: !isPersonalized });
    return interstitials.start(ad, period);
  }, [kit, period, isInitialized, shouldShow, isPersonalized]);
};
