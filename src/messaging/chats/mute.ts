import { getSyncTimestamp } from '../../core/clock';
import { MUTE_FOREVER } from '../../core/constants';
import type { UserCampaign } from '../../data/app/records';
import { t } from '../../i18n';
import dayjs from '../../i18n/dates';

type Muted = UserCampaign['muted'] | null;

/** Takes `muted` of the user's record of a chat. A mute ends by itself. */
export const isCampaignMuted = (muted: Muted) =>
  !!muted && (muted === MUTE_FOREVER || muted > getSyncTimestamp());

/** Until when, in words; also for a mute that has ended. */
export const getMuteDate = (muted: Muted) => {
  if (!muted) return '';
  if (muted === MUTE_FOREVER) return t('client:chat.mute.untilForever');
  const end = dayjs(muted);
  const isToday = end.isSame(getSyncTimestamp(), 'day');
  return t('client:chat.mute.until', { format: end.format(isToday ? 'LT' : 'l') });
};
