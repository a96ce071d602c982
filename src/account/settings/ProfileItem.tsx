/*
 * Draws the card at the top of the settings, with the user's avatar and name, which opens the
 * public profile. Avatar, name and navigation all take the same userId from the store, so they
 * speak of one user.
 */
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import { ListItem, SettingsGroup, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';

/** The way to what others see of the user. */
export function ProfileItem() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // May be empty: the card is drawn even so, and a press then does nothing.
  const userId = useUserId();
  return (
    <SettingsGroup>
      <ListItem
        left={
          <View mr={14}>
            <AvatarUser userId={userId} size="large" />
          </View>
        }
        title={<UserOnlyName userId={userId} category="h6" />}
        description={t('client:settings.app.viewYourPublicProfile')}
        rightArrow
        onPress={() => userId && navigation.navigate('USER_PUBLIC_PROFILE', { userId })}
      />
    </SettingsGroup>
  );
}
