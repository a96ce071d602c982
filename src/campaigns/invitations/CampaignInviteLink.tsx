/*
 * Shows a campaign's invitation as its card, with a footer for editing and a warning beneath. The
 * campaign is loaded by the route's id and goes both to the data handler, which gets its loading
 * state too, and to the card.
 */
import { StyleSheet } from 'react-native';
import type { ScreenProps } from '../../core/routes';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen, Text } from '../../ui/kit';
import { CampaignInviteCard } from './CampaignInviteCard';
import { CardFooterEditing } from './CardFooterEditing';

/** The link by which anybody can join the owner's campaign. */
export function CampaignInviteLink({
  route: {
    params: { campaignId },
  },
}: ScreenProps<'CAMPAIGN_INVITE_LINK'>) {
  const { t } = useTranslation();
  const [campaign, meta] = useCampaign(campaignId);
  // The footer gets the id and not the campaign, which the card takes whole, including the code it
  // prints.
  return (
    <Screen level="2" scroll scrollProps={{ contentContainerStyle: layout.page }}>
      <DataHandlerView data={campaign} meta={meta}>
        <CampaignInviteCard campaign={campaign} footer={<CardFooterEditing campaignId={campaignId} />} />
        <Text category="c1" status="warning" textAlign="center" mt={20} mh={10}>
          {t('client:campaign.inviteLink.warning')}
        </Text>
      </DataHandlerView>
    </Screen>
  );
}

/**
 * Fills narrow screens and stops growing at 440 on wide ones, where it is centred.
 */
const layout = StyleSheet.create({
  page: { padding: 20, paddingTop: 14, width: '100%', maxWidth: 440, alignSelf: 'center' },
});
