/*
 * Settles consent, then initializes the kit and puts the result in the store. The consent is
 * dispatched before the initialized flag, so whoever waits for the flag finds it there. A failed
 * consent request is logged and initialization still follows.
 */
import { logError } from '../../core/errors';
import { setAdsConsent, setAdsInitialized, store } from '../../core/store';
import { type AdsKit, adsKit } from './kit';

const initialize = async (kit: AdsKit) => {
  await kit.initialize();
  store.dispatch(setAdsConsent(await kit.getConsent()));
  store.dispatch(setAdsInitialized(true));
};

/** Asks for the user's consent where it is needed. Nothing waits for it. */
export const startAds = async (kit = adsKit) => {
  if (!kit) return;
  try {
    const { isFormAvailable, isRequired } = await kit.updateConsent();
    if (isFormAvailable && isRequired) await kit.showConsentForm();
    await initialize(kit);
  } catch (error) {
    logError(error, 'AdsConsent requestInfoUpdate');
    await initialize(kit);
  }
};
