import { REMOTE_CONFIG } from '../../core/clientConstants';
import { getSyncTimestamp } from '../../core/clock';
import { useRemoteConfig } from '../../core/cloud';
import { type UserPrivate, useUserPrivate } from '../../data/app';
import { adsKit } from './kit';

/** Supporters and translators see none, nor does anybody for whom they are off. */
export const checkShouldShowAds = (user: Pick<UserPrivate, 'protected'> | undefined, now: number) => {
  if (!user) return false;
  const { hideAds, translator, patreonId, adReward } = user.protected ?? {};
  return !hideAds && !translator && !patreonId && now > (adReward?.hideAdsUntil ?? 0);
};

/** Whether this user is shown advertisements at all: not without a kit, nor before their record has come. */
export const useShouldShowAds = () => {
  const mustShowAds = useRemoteConfig()[REMOTE_CONFIG.MUST_SHOW_ADS]?.asBoolean();
  const [user] = useUserPrivate();
  return !!adsKit && !!mustShowAds && checkShouldShowAds(user, getSyncTimestamp().getTime());
};
