/*
 * Builds the four buttons of the main menu. Home and the search for campaigns open through
 * `useOpenBesideMenu`, which also closes the drawer; creating a campaign and the settings navigate
 * straight to a named screen within their stack. The settings button carries a badge with the
 * number of unread warnings.
 */
import { useMemo } from 'react';
import home from '../../../common/assets/images/menu/home.png';
import lfp from '../../../common/assets/images/menu/lfp.png';
import newCampaign from '../../../common/assets/images/menu/new-campaign.png';
import settings from '../../../common/assets/images/menu/settings.png';
import { MAX_WARNINGS_BADGE } from '../../core/clientConstants';
import { useNavigation } from '../../core/navigation';
import { useUserUnreadActivitiesCount } from '../../data/app';
import { useTranslation } from '../../i18n';
import { BadgeCounter, type MenuButton, useTheme } from '../../ui/kit';
import { useOpenBesideMenu } from './useOpenBesideMenu';

/** The moderators' warnings that the user has not read yet. */
function SettingsBadge() {
  const theme = useTheme();
  // The badge subscribes to the count itself. A new number therefore redraws the badge alone, and
  // the array of buttons need not depend on it.
  const [unread] = useUserUnreadActivitiesCount();
  return (
    <BadgeCounter
      counter={unread}
      max={MAX_WARNINGS_BADGE}
      textCategory="s2"
      color={theme.colorWarning700}
      borderColor={theme.backgroundBasicColor3}
    />
  );
}

export const useActionButtons = (): readonly MenuButton[] => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const open = useOpenBesideMenu();
  // The array stays the same until one of its dependencies changes. This works because `open` is
  // itself kept by `useCallback`; a function made anew at each render would rebuild the buttons
  // every time.
  return useMemo(
    () => [
      {
        title: t('client:mainMenu.home'),
        caption: t('client:captions.home'),
        imageSource: home,
        onPress: () => open('WELCOME_STACK'),
      },
      {
        title: t('client:mainMenu.discoverCampaigns'),
        caption: t('client:captions.discover'),
        imageSource: lfp,
        onPress: () => open('LOOKING_FOR_PLAYERS_STACK'),
      },
      {
        title: t('client:mainMenu.startACampaign'),
        caption: t('client:captions.create'),
        imageSource: newCampaign,
        onPress: () => navigation.navigate('CAMPAIGN_CREATE_STACK', { screen: 'CAMPAIGN_EDIT_INFO' }),
      },
      {
        title: t('client:mainMenu.appSettings'),
        caption: t('client:captions.settings'),
        imageSource: settings,
        badge: <SettingsBadge />,
        onPress: () => navigation.navigate('SETTINGS_STACK', { screen: 'SETTINGS' }),
      },
    ],
    [t, navigation, open],
  );
};
