/*
 * Puts the settings screen together: profile, account, app preferences, resources, social pages
 * and logout. Most rows are components that read their own records and decide for themselves what
 * to show, so little is passed down from here. This screen decides on two rows itself: the one for
 * changing the password and the one for verifying the mobile number. Logout goes through
 * confirmLogout, which asks before anything is erased.
 */
import { useIsFocused } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import logoutPicture from '../../../common/assets/images/menu/logout.png';
import { useAuthUser } from '../../core/cloud';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { useRequirePhoneToEnableLfp } from '../../messaging/listings/accessors';
import { Button, Screen, ScrollView, SettingsGroup, SettingsRow, View } from '../../ui/kit';
import { AppVersion } from '../auth/AppVersion';
import { BlockedUsersItem } from '../blocked/BlockedUsersItem';
import { ModerationWarningsItem } from '../warnings/ModerationWarningsItem';
import { AppSettingsGroup } from './AppSettingsGroup';
import { ConfirmLegalAgeItem } from './ConfirmLegalAgeItem';
import { confirmLogout } from './confirmLogout';
import { PrivacyItem } from './PrivacyItem';
import { ProfileItem } from './ProfileItem';
import { ResourcesGroup, Socials } from './ResourcesGroup';
import { userHasPassword } from './userHasPassword';
import { VerifyMobileItem } from './VerifyMobileItem';

/** All that the user can set, each row as the records behind it are now. */
export function Settings() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Without a signed-in user the password row is left out, and so it is when userHasPassword says
  // no. That check runs during the render, so a password added on another screen shows up at the
  // next draw; hence the focus hook below, whose result is not used.
  const authUser = useAuthUser();
  useIsFocused(); // draws again for who comes back with a new password
  // Decides whether the row for the mobile number is there at all. Whether the number is confirmed
  // is a separate matter, which VerifyMobileItem reads for itself.
  const requiresPhone = useRequirePhoneToEnableLfp();
  return (
    <Screen level="2">
      <ScrollView flex contentContainerStyle={layout.page}>
        <ProfileItem />
        <SettingsGroup title={t('client:settings.app.accountSettings')}>
          <SettingsRow
            icon="person-outline"
            title={t('client:settings.app.editProfile')}
            onPress={() => navigation.navigate('USER_EDIT_PROFILE')}
          />
          {authUser && userHasPassword(authUser) && (
            <SettingsRow
              icon="lock-outline"
              title={t('client:settings.app.changePassword')}
              onPress={() => navigation.navigate('USER_CHANGE_PASSWORD')}
            />
          )}
          <ConfirmLegalAgeItem />
          {requiresPhone && <VerifyMobileItem />}
          <BlockedUsersItem />
          <ModerationWarningsItem />
          <PrivacyItem />
        </SettingsGroup>
        <AppSettingsGroup />
        <ResourcesGroup />
        <Socials />
        <View align="center">
          <Button
            size="small"
            status="danger"
            appearance="outline"
            iconImage={logoutPicture}
            onPress={() => void confirmLogout()}
          >
            {t('client:mainMenu.logout')}
          </Button>
          <AppVersion mv={10} />
        </View>
      </ScrollView>
    </Screen>
  );
}

/**
 * The gap sets the distance between the groups, so they need no margins of their own.
 */
const layout = StyleSheet.create({
  page: { padding: 12, paddingBottom: 24, gap: 20 },
});
