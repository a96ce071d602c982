import { useEffect, useState } from 'react';
import { logError } from '../../core/errors';
import { type AppState, useSelector } from '../../core/store';
import { adsKit } from './kit';

/** Both the user and the phone's own settings must allow it; until both are known they do not. */
export const useCanShowPersonalizedAds = (kit = adsKit) => {
  const isChosen = useSelector((state: AppState) => !!state.session.adsConsent?.selectPersonalisedAds);
  const [isTracked, setTracked] = useState(false);
  // Asked at every drawing, as the phone's settings may have changed.
  useEffect(() => {
    kit?.getTrackingStatus().then(
      status => setTracked(status === 'authorized' || status === 'unavailable'),
      (error: unknown) => logError(error, 'getTrackingStatus'),
    );
  });
  return isChosen && isTracked;
};
