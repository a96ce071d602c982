import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { SettingsRow, Text } from '../../ui/kit';
import { useUsersContactsBlockedCount } from './useUsersContactsBlocked';

/** The row of the settings that leads to the list. */
export function BlockedUsersItem() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [count] = useUsersContactsBlockedCount();
  const isLoading = useLoadingChatList();
  return (
    <SettingsRow
      icon="slash"
      title={t('client:settings.app.blockedUsers')}
      // On a new device none are known at first, which says nothing yet.
      right={count !== undefined && (count > 0 || !isLoading) && <Text appearance="hint">{count}</Text>}
      onPress={() => navigation.navigate('BLOCKED_USERS_LIST')}
    />
  );
}
