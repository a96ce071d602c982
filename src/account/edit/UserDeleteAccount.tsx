import { StyleSheet } from 'react-native';
import { logout } from '../../app/logout/logout';
import { logEvent } from '../../core/analytics';
import { callableUserDeleteAccount } from '../../core/callables';
import { unknownError } from '../../core/errors';
import { Toast } from '../../core/toast';
import { t, useTranslation } from '../../i18n';
import { Button, Screen, Text, View } from '../../ui/kit';
import { confirm, setAppLoading } from '../../ui/modal';

const onDeleteAccountConfirmed = async () => {
  const showDone = setAppLoading(t('client:settings.deleteAccount.deleting'));
  logEvent('USER_DELETED');
  try {
    await callableUserDeleteAccount();
    await logout();
    Toast.success(t('client:settings.deleteAccount.deleted'));
  } catch (error) {
    unknownError(error, 'UserDeleteAccount onDeleteAccountConfirmed');
  } finally {
    showDone();
  }
};

export function UserDeleteAccount() {
  const { t: say } = useTranslation();
  const texts = (key: string) => say(`client:settings.deleteAccount.${key}`);
  const ask = () =>
    confirm({
      title: texts('title'),
      message: texts('cantBeUndone'),
      confirmText: say('shared:common.delete'),
      destructive: true,
      onConfirm: () => void onDeleteAccountConfirmed(),
    });
  return (
    <Screen scroll>
      <View style={layout.page}>
        <Text>{texts('description')}</Text>
        <Text category="s1" status="danger" textAlign="center">
          {texts('cantBeUndone')}
        </Text>
        <Button status="danger" icon="trash-2-outline" onPress={ask} style={layout.button}>
          {texts('iWantToDelete')}
        </Button>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { gap: 20, padding: 20 },
  button: { alignSelf: 'center' },
});
