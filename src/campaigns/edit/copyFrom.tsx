/*
 * Supplies the list from which a new campaign can choose another one to copy from. The options
 * come from the campaigns in the device's database, each checked against the user's permissions.
 * Those that may not be copied stay in the list but are disabled and say so, while the others show
 * their description and two buttons for a look inside. The selector uses one function for all
 * options and another for the chosen one.
 */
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
import { besideOption } from '../../ui/kit/walkRows';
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
    // Worked out once per campaign when the options are loaded, then shared by the disabled state,
    // the title and the previews so that they can't disagree.
    const canCopy = getCampaignPermissions(campaign, getUserId())[ACTIONS.CAMPAIGN.COPY];
    return {
      key: campaign.key,
      title: campaign.name,
      disabled: !canCopy,
      // `title` stays a plain string next to this richer view of the same campaign.
      TitleComponent: () => <About campaign={campaign} canCopy={canCopy} />,
      Below: canCopy ? () => <Previews campaignId={campaign.key} /> : undefined,
    };
  });
};

/**
 * Finds the one option for a chosen id without loading the whole list.
 */
export const getSelectedCampaign = async (campaignId: Selection): Promise<ListOption | undefined> => {
  // A selection isn't necessarily a string, while the lookup goes by the campaign's id. If no
  // campaign is found, the result is undefined and not an option without a title.
  const campaign = await getCampaign(String(campaignId));
  return campaign && { key: campaign.key, title: campaign.name };
};

function About({ campaign, canCopy }: { campaign: Campaign; canCopy: boolean }) {
  const { t } = useTranslation();
  // `||` rather than `??`, so an empty description also gets the substitute text. Without
  // permission the reason takes the place of the description.
  const about = canCopy
    ? campaign.description || t('client:campaign.copyFrom.noDescription')
    : t('client:campaign.copyFrom.notAllowed');
  return (
    <View row align="center" style={layout.about}>
      <AvatarCampaign campaign={campaign} size="large" />
      <View flex>
        <Text category="s1" numberOfLines={1}>
          {campaign.name}
        </Text>
        <Text category="c1" numberOfLines={2} {...(canCopy ? { appearance: 'hint' } : { status: 'warning' })}>
          {about}
        </Text>
      </View>
    </View>
  );
}

/** A look at what would be copied. */
function Previews({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Both screens get the same params. `readOnly` marks the visit as a look, since these campaigns
  // are sources and not the one being made.
  const preview = { campaignId, readOnly: true };
  // Size and appearance come after the spread, so they win over what `besideOption` may set. `as
  // const` keeps them as literal types instead of plain strings.
  const look = { ...besideOption, size: 'tiny', appearance: 'outline' } as const;
  return (
    <View row style={layout.previews}>
      <Button {...look} onPress={() => navigation.navigate('CAMPAIGN_SHEET_TEMPLATE', preview)}>
        {t('client:titles.sheet')}
      </Button>
      <Button {...look} onPress={() => navigation.navigate('CAMPAIGN_MACROS', preview)}>
        {t('client:titles.macros')}
      </Button>
    </View>
  );
}

const layout = StyleSheet.create({
  about: { gap: 12, paddingTop: 6 },
  // Below the words, which begin after the mark and the picture.
  previews: { gap: 12, paddingLeft: 51, paddingBottom: 10 },
});
