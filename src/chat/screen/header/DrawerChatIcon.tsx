import { StyleSheet } from 'react-native';
import { MAX_DRAWER_ATJ_BADGE } from '../../../core/clientConstants';
import { useUserId } from '../../../core/store';
import { useAllAskedToJoinCount, useLookingForPlayers } from '../../../data/app';
import { useTranslation } from '../../../i18n';
import { BadgeCounter, Icon, Text, useTheme, View } from '../../../ui/kit';
import { IN_FRAME } from '../../../ui/kit/Text';

export const useIsMyCampaignLookingForPlayers = (campaignId: string) => {
  const me = useUserId();
  const [listing] = useLookingForPlayers(campaignId);
  return !!listing?.enabled && listing.owner === me;
};

/** The face and name of the button that opens the campaign's details, with the people who ask to join. */
export function DrawerChatIcon({ campaignId }: { campaignId: string }) {
  const theme = useTheme();
  const { t } = useTranslation();
  const isListed = useIsMyCampaignLookingForPlayers(campaignId);
  const [count = 0] = useAllAskedToJoinCount(campaignId, isListed);
  const name = t('client:report.contexts.campaign');
  return (
    <View
      align="center"
      role="img"
      aria-label={count ? `${name}, ${t('shared:terms.askingToJoin')}: ${count}` : name}
    >
      <Icon name="map-outline" size={24} fill={theme.textBasicColor} />
      <Text {...IN_FRAME} category="c1" appearance="hint" style={layout.name}>
        {name}
      </Text>
      <BadgeCounter
        counter={count}
        max={MAX_DRAWER_ATJ_BADGE}
        color={theme.colorInfo500}
        style={layout.badge}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  name: { fontSize: 12, lineHeight: 14 },
  badge: { position: 'absolute', left: '50%', top: -4 },
});
