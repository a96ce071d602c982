/*
 * Draws the settings row that leads to a campaign's listing for new players. It gathers the
 * listing, the user's limits, the campaign's room and the phone requirement, and derives two
 * separate things: the warning to show and where a press goes. The two are independent, so a row
 * may show a warning and still lead somewhere.
 */
import { LFP_MAX_CAMPAIGNS, MAX_VALUES } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useLookingForPlayers, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import {
  useLookingForPlayersLimitReached,
  useRequirePhoneToEnableLfp,
} from '../../messaging/listings/accessors';
import { useCampaignPermissions, useUserCanEnableLFP } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { OnlineDot, SettingsRow, Text, View } from '../../ui/kit';

/** Leads to the campaign's listing, or says what stands in the way. */
export function LookingForPlayersItem({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [listing] = useLookingForPlayers(campaignId);
  const [user] = useUser(useUserId());
  const isLimitReached = useLookingForPlayersLimitReached();
  const canListAtAll = useUserCanEnableLFP();
  const hasRoom = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.ENABLE_LFP];
  // The user may not be loaded yet, and then counts as unconfirmed wherever a phone is required.
  const needsPhone = useRequirePhoneToEnableLfp() && !user?.protected?.mobileConfirmed;
  // A campaign that is already listed stays editable whatever the limits say. Otherwise the limit
  // would lock the user out of the very listings that reached it.
  const canList = !!listing?.enabled || (canListAtAll && hasRoom && !isLimitReached);

  // Only the first obstacle is named. With the limit reached and the phone unconfirmed, the text
  // speaks of the limit.
  const getObstacle = () => {
    if (canList) return undefined;
    if (isLimitReached) {
      return t('client:campaign.settings.reachedLfpLimit', { limit: LFP_MAX_CAMPAIGNS });
    }
    if (needsPhone) return t('client:campaign.settings.confirmMobile');
    return t('client:campaign.settings.reachedPlayersLimit', { limit: MAX_VALUES.MEMBERS_PER_CAMPAIGN });
  };
  // Here the phone comes first, even when canList is true: such a row shows no warning, yet a
  // press leads to verification. Without a phone to confirm, a row that cannot list gets
  // undefined, which also takes away its arrow.
  const getWay = () => {
    if (needsPhone) return () => navigation.navigate('VERIFY_MOBILE_NUMBER', { listCampaignId: campaignId });
    return canList ? () => navigation.navigate('CAMPAIGN_LFP_SETTINGS', { campaignId }) : undefined;
  };
  const obstacle = getObstacle();
  const open = getWay();
  return (
    <SettingsRow
      icon="compass-outline"
      title={t('shared:terms.lookingForPlayers')}
      description={
        obstacle && (
          <Text category="c1" status="warning">
            {obstacle}
          </Text>
        )
      }
      right={
        listing?.enabled && (
          <View mr={6} role="img" aria-label={t('client:lookingForPlayers.edit.listedAsLfp')}>
            <OnlineDot />
          </View>
        )
      }
      rightArrow={!!open}
      onPress={open}
    />
  );
}
