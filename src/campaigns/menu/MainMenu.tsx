/*
 * Puts the main drawer together: a header with the logo and the menu buttons, the list of chats,
 * and a footer with the user's avatar and, on the web, an advertisement. The logo opens its page
 * through `useOpenBesideMenu`, which also closes the drawer, while the avatar navigates to the
 * profile directly. Whether the chats are still loading is read at the top and handed down to the
 * list.
 */
import { StyleSheet } from 'react-native';
import logo from '../../../common/assets/images/compact-white-logo.png';
import { AdBanner } from '../../app/ads';
import { useDrawerKeyboardController } from '../../app/navigation';
import { isWeb } from '../../core/env';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useTranslation } from '../../i18n';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { AvatarMe } from '../../ui/avatar';
import { HR, Image, MenuButtons, SafeAreaView, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { useIsDrawerNarrow } from '../../ui/kit/largeScreen';
import { ChatList } from '../list';
import { useActionButtons } from './useActionButtons';
import { useOpenBesideMenu } from './useOpenBesideMenu';

/**
 * The logo leads to the same stack as the home button in `useActionButtons`, so a narrow drawer
 * can leave it out without losing a way there.
 */
function Header() {
  const { t } = useTranslation();
  const theme = useTheme();
  const open = useOpenBesideMenu();
  const buttons = useActionButtons();
  const isNarrow = useIsDrawerNarrow();
  return (
    <View row align="center" style={layout.header}>
      {!isNarrow && (
        <TouchableOpacity
          accessibilityLabel={t('client:auth.login.welcomeToZund')}
          onPress={() => open('WELCOME_STACK')}
        >
          <Image source={logo} size={46} resizeMode="contain" tintColor={theme.textBasicColor} />
        </TouchableOpacity>
      )}
      <MenuButtons flex buttons={buttons} justify="space-between" />
    </View>
  );
}

function Footer() {
  const theme = useTheme();
  const navigation = useNavigation();
  const userId = useUserId();
  // Without a user id there is no profile to show, and the press does nothing.
  const openProfile = () =>
    userId && navigation.navigate('USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId } });
  return (
    <View style={[layout.footer, { borderColor: theme.backgroundBasicColor4 }]}>
      <View row align="center">
        <AvatarMe size="small" onPress={openProfile} />
      </View>
      {isWeb && <AdBanner center />}
    </View>
  );
}

/** The main drawer's content. */
export function MainMenu() {
  useDrawerKeyboardController();
  const isLoading = useLoadingChatList();
  return (
    <SafeAreaView style={layout.drawer}>
      <Header />
      <HR marginVertical={0} />
      <ChatList loadingChatList={isLoading} />
      <Footer />
    </SafeAreaView>
  );
}

/**
 * `paddingLeft` overrides the header's general 12 on that side, which brings it in line with the
 * footer's 15.
 */
const layout = StyleSheet.create({
  // Its other side is no edge of the screen.
  drawer: { flex: 1, paddingRight: 0 },
  header: { padding: 12, paddingLeft: 15, gap: 10 },
  footer: { paddingHorizontal: 15, paddingVertical: 8, borderTopWidth: 1 },
});
