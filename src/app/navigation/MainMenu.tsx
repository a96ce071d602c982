import type { DrawerContentComponentProps } from '@react-navigation/drawer';
import { useTranslation } from '../../i18n';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { Button } from '../../ui/kit/Button';
import { SafeAreaView } from '../../ui/kit/SafeAreaView';
import { Spinner } from '../../ui/kit/Spinner';
import { useDrawerKeyboardController } from './useDrawerKeyboardController';

const ENTRIES = [
  { text: 'home', icon: 'home-outline', route: 'WELCOME_STACK' },
  { text: 'discoverCampaigns', icon: 'compass-outline', route: 'LOOKING_FOR_PLAYERS_STACK' },
  { text: 'startACampaign', icon: 'plus-circle-outline', route: 'CAMPAIGN_CREATE_STACK' },
  { text: 'appSettings', icon: 'settings-outline', route: 'SETTINGS_STACK' },
];

/** The main drawer's content, until the chat list comes. */
export function MainMenu({ navigation }: DrawerContentComponentProps) {
  const { t } = useTranslation();
  const isLoading = useLoadingChatList();
  useDrawerKeyboardController();
  return (
    <SafeAreaView style={{ flex: 1, padding: 12, gap: 8 }}>
      {ENTRIES.map(({ text, icon, route }) => (
        <Button
          key={route}
          appearance="ghost"
          status="basic"
          icon={icon}
          onPress={() => navigation.navigate(route)}
          style={{ justifyContent: 'flex-start' }}
        >
          {t(`client:mainMenu.${text}`)}
        </Button>
      ))}
      {isLoading && <Spinner />}
    </SafeAreaView>
  );
}
