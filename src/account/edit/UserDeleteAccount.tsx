/*
 * Explains what deleting the account means and does it after a second confirmation. The button
 * only opens the dialog, and confirming there starts the deletion, the sign-out and the toast
 * under a loading message.
 */
import { StyleSheet } from 'react-native';
import { logout } from '../../app/logout/logout';
import { logEvent } from '../../core/analytics';
import { callableUserDeleteAccount } from '../../core/callables';
import { Toast } from '../../core/toast';
import { t, useTranslation } from '../../i18n';
import { Button, Screen, Text, View } from '../../ui/kit';
import { confirm, whileLoading } from '../../ui/modal';

/**
 * Lives outside the component and therefore uses the imported t instead of the hook. The order
 * matters: the sign-out is reached only once the deletion has resolved, so a refused deletion
 * neither signs the user out nor shows the success toast.
 */
const onDeleteAccountConfirmed = () =>
  whileLoading(
    t('client:settings.deleteAccount.deleting'),
    async () => {
      logEvent('USER_DELETED');
      await callableUserDeleteAccount();
      await logout();
      Toast.success(t('client:settings.deleteAccount.deleted'));
    },
    'UserDeleteAccount onDeleteAccountConfirmed',
  );

export function UserDeleteAccount() {
  const { t } = useTranslation();
  const ask = () =>
    confirm({
      title: t('client:settings.deleteAccount.title'),
      message: t('client:settings.deleteAccount.cantBeUndone'),
      confirmText: t('shared:common.delete'),
      destructive: true,
      // The promise is dropped on purpose, as the dialog has no use for its result.
      onConfirm: () => void onDeleteAccountConfirmed(),
    });
  return (
    <Screen scroll>
      <View style={layout.page}>
        <Text>{t('client:settings.deleteAccount.description')}</Text>
        <Text category="s1" status="danger" textAlign="center">
          {t('client:settings.deleteAccount.cantBeUndone')}
        </Text>
        <Button status="danger" icon="trash-2-outline" onPress={ask} style={layout.button}>
          {t('client:settings.deleteAccount.iWantToDelete')}
        </Button>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { gap: 20, padding: 20 },
  button: { alignSelf: 'center' },
});
