import { logEvent } from '../../core/analytics';
import { callableUserCampaignMute } from '../../core/callables';
import { MUTE_FOREVER } from '../../core/constants';
import { t } from '../../i18n';
import { humanizeDuration } from '../../i18n/durations';
import { say } from '../../platform/say';
import { select } from '../modal/select';
import { whileLoading } from '../modal/whileLoading';

const HOUR = 3_600_000;

const PERIODS = [
  { hours: 1, unit: 'h' },
  { hours: 8, unit: 'h' },
  { hours: 168, unit: 'w' },
  { hours: 744, unit: 'mo' },
] as const;

type Period = (typeof PERIODS)[number]['hours'] | typeof MUTE_FOREVER;

/** Holds back the notifications of a campaign or private chat; without a period they come again. */
export const muteChat = (campaignId: string, period?: Period) =>
  whileLoading(
    t(`client:chat.mute.${period ? 'disablingNotifications' : 'enablingNotifications'}`),
    async () => {
      await callableUserCampaignMute(period ? { campaignId, mutedHours: period } : { campaignId });
      if (period) logEvent('CAMPAIGN_MUTED', { hours: period });
      else logEvent('CAMPAIGN_UNMUTED');
      say(t(`client:campaign.settings.${period ? 'muted' : 'unmuted'}`));
    },
    'mute muteChat',
  );

export const selectMutePeriod = (campaignId: string) => {
  const offer = (text: string, period: Period) => ({
    text,
    onSelect: () => void muteChat(campaignId, period),
  });
  select({
    message: t('client:chat.mute.muteFor'),
    options: [
      ...PERIODS.map(({ hours, unit }) =>
        offer(humanizeDuration(hours * HOUR, { units: [unit], round: true }), hours),
      ),
      offer(t('client:chat.mute.untilITurnItBackOn'), MUTE_FOREVER),
    ],
  });
};

export const confirmUnmute = (campaignId: string) =>
  select({
    accessibilityLabel: t('shared:common.unmute'),
    options: [{ text: t('client:chat.mute.enableNotifications'), onSelect: () => void muteChat(campaignId) }],
  });
