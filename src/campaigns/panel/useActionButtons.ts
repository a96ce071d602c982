/*
 * Builds the menu buttons of a campaign's panel, one list for members and a longer one for GMs.
 * The GM hook calls the member hook and puts its own button in front, so a button added for
 * members appears for GMs as well. Both lists are memoised and come back as the same array until
 * the translation, the navigation or the campaign changes.
 */
import { useMemo } from 'react';
import macros from '../../../common/assets/images/menu/macros.png';
import more from '../../../common/assets/images/menu/more.png';
import pin from '../../../common/assets/images/menu/pin.png';
import sheet from '../../../common/assets/images/menu/sheet.png';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import type { MenuButton } from '../../ui/kit';

export const useMemberActionButtons = (campaignId: string): readonly MenuButton[] => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // The memo spares consumers a new array and new handlers with each render. Whatever a button
  // reads from outside has to be in the dependencies, or its press would act on an older campaign.
  return useMemo(() => {
    // One object shared by the three handlers, as each of these screens takes only the campaign's
    // id.
    const params = { campaignId };
    return [
      {
        title: t('client:titles.sheetTemplate'),
        caption: t('client:captions.sheet'),
        imageSource: sheet,
        onPress: () =>
          navigation.navigate('CAMPAIGN_SHEET_TEMPLATE_STACK', { screen: 'CAMPAIGN_SHEET_TEMPLATE', params }),
      },
      {
        title: t('client:titles.macros'),
        caption: t('client:captions.macros'),
        imageSource: macros,
        onPress: () => navigation.navigate('CAMPAIGN_SETTINGS_STACK', { screen: 'CAMPAIGN_MACROS', params }),
      },
      {
        title: t('client:titles.settings'),
        name: t('client:campaign.settings.title'),
        caption: t('client:captions.settings'),
        imageSource: more,
        // This button has a name besides its title, unlike the other ones here.
        onPress: () =>
          navigation.navigate('CAMPAIGN_SETTINGS_STACK', { screen: 'CAMPAIGN_SETTINGS', params }),
      },
    ];
  }, [t, navigation, campaignId]);
};

export const useGMActionButtons = (campaignId: string): readonly MenuButton[] => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const buttons = useMemberActionButtons(campaignId);
  // The members' buttons are a dependency too. This works only because they are memoised
  // themselves: a fresh array each time would rebuild this list in each render.
  return useMemo(() => {
    const pinned: MenuButton = {
      title: t('client:titles.pinnedMessage'),
      caption: t('client:captions.pinned'),
      imageSource: pin,
      onPress: () =>
        navigation.navigate('ROOT_MODAL_STACK', {
          screen: 'CAMPAIGN_PINNED_MESSAGE_EDIT',
          params: { campaignId },
        }),
    };
    // The pinned message comes first, then the members' three in their own order. Spreading into a
    // new array leaves the memoised one unchanged.
    return [pinned, ...buttons];
  }, [t, navigation, campaignId, buttons]);
};
