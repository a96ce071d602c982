import { StyleSheet } from 'react-native';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { useNavigation } from '../../core/navigation';
import { getUserId } from '../../core/store';
import { type Campaign, fsCampaigns } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import { useTranslation } from '../../i18n';
import { getCampaign } from '../../messaging/chats/campaigns';
import { ACTIONS } from '../../messaging/permissions/actions';
import { getCampaignPermissions } from '../../messaging/permissions/campaigns';
import { AvatarCampaign } from '../../ui/avatar';
import { Button, Text, View } from '../../ui/kit';
import type { ListOption, Selection } from '../../ui/list-selector';

/** Those of this device that the user is in; no private chats. */
export const getAllCampaigns = () =>
  fsCampaigns
    .where('contact', OP.EQUAL, false)
    .where('localStatus', OP.EQUAL, CAMPAIGN_LOCAL_STATUS.ACTIVE)
    .get();

/** The campaigns whose macros and sheet template a new one can begin with. */
export const getCopyFromCampaigns = async (): Promise<ListOption[]> => {
  const campaigns = await getAllCampaigns();
  return campaigns.map(campaign => {
    const canCopy = getCampaignPermissions(campaign, getUserId())[ACTIONS.CAMPAIGN.COPY];
    return {
      key: campaign.key,
      title: campaign.name,
      disabled: !canCopy,
      TitleComponent: () => <TitleComponent campaign={campaign} canCopy={canCopy} />,
    };
  });
};

export const getSelectedCampaign = async (campaignId: Selection): Promise<ListOption | undefined> => {
  const campaign = await getCampaign(String(campaignId));
  return campaign && { key: campaign.key, title: campaign.name };
};

/** An option, with a look at what would be copied. */
function TitleComponent({ campaign, canCopy }: { campaign: Campaign; canCopy: boolean }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const preview = { campaignId: campaign.key, readOnly: true };
  const about = canCopy
    ? campaign.description || t('client:campaign.copyFrom.noDescription')
    : t('client:campaign.copyFrom.notAllowed');
  return (
    <View style={layout.option}>
      <View row align="center" style={layout.line}>
        <AvatarCampaign campaign={campaign} size="large" />
        <View flex>
          <Text category="s1" numberOfLines={1}>
            {campaign.name}
          </Text>
          <Text
            category="c1"
            numberOfLines={2}
            {...(canCopy ? { appearance: 'hint' } : { status: 'warning' })}
          >
            {about}
          </Text>
        </View>
      </View>
      <View row style={layout.line}>
        <Button
          size="tiny"
          appearance="outline"
          disabled={!canCopy}
          onPress={() => navigation.navigate('CAMPAIGN_SHEET_TEMPLATE', preview)}
        >
          {t('client:titles.sheet')}
        </Button>
        <Button
          size="tiny"
          appearance="outline"
          disabled={!canCopy}
          onPress={() => navigation.navigate('CAMPAIGN_MACROS', preview)}
        >
          {t('client:titles.macros')}
        </Button>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  option: { gap: 10, paddingVertical: 6 },
  line: { gap: 12 },
});
