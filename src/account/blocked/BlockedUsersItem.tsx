import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { SettingsRow, Text } from '../../ui/kit';
import { useUsersContactsBlockedCount } from './useUsersContactsBlocked';

/** The row of the settings that leads to the list. */
export function BlockedUsersItem() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [count] = useUsersContactsBlockedCount();
  return (
    <SettingsRow
      icon="slash"
      title={t('client:settings.app.blockedUsers')}
      right={count !== undefined && <Text appearance="hint">{count}</Text>}
      onPress={() => navigation.navigate('BLOCKED_USERS_LIST')}
    />
  );
}
