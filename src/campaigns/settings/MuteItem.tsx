/*
 * Draws the settings row that mutes a campaign or ends the muting. One check on the user's record
 * picks the icon, the title, the date at the side and the action: a muted campaign asks to confirm
 * unmuting, any other offers a choice of periods.
 */
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getMuteDate, isCampaignMuted } from '../../messaging/chats/mute';
import { confirmUnmute, selectMutePeriod } from '../../ui/campaigns';
import { SettingsRow, Text } from '../../ui/kit';

export function MuteItem({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const [record] = useUserCampaign(campaignId);
  const isMuted = isCampaignMuted(record?.muted);
  return (
    <SettingsRow
      icon={isMuted ? 'bell-off-outline' : 'bell-outline'}
      title={t(`client:campaign.settings.${isMuted ? 'muted' : 'mute'}`)}
      right={
        isMuted && (
          <Text category="c1" status="warning" mr={6}>
            {getMuteDate(record?.muted)}
          </Text>
        )
      }
      onPress={() => (isMuted ? confirmUnmute : selectMutePeriod)(campaignId)}
    />
  );
}
