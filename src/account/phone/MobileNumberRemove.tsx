/*
 * Unlinks the phone number from the account after a confirmation. The screen shows how long ago
 * the number was last confirmed. Confirming starts the removal, which ends with a toast and a step
 * back, or with a reported error on the same screen.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callablePhoneNumberRemove } from '../../core/callables';
import { PHONE_USER_CHANGE_DAYS } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { Toast } from '../../core/toast';
import { useUserPrivate } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { Button, Screen, Text, View } from '../../ui/kit';
import { confirm } from '../../ui/modal';

export function MobileNumberRemove() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [userPrivate] = useUserPrivate();
  // Serves twice: as the time shown and as the sign that there is a number to remove. Without it
  // the text is a dash and the button stays disabled, also while the private data is still
  // loading.
  const changedAt = userPrivate?.protected?.mobileConfirmedAt;
  const [loading, setLoading] = useState(false);

  // The event, the toast and the step back follow the server's answer, so a refused removal leaves
  // none of them behind.
  const remove = async () => {
    setLoading(true);
    try {
      await callablePhoneNumberRemove();
      logEvent('MOBILE_PRHONE_REMOVE');
      Toast.success(t('client:settings.phoneNumber.unlinked'));
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'RemoveMobileNumber onRemove');
    } finally {
      setLoading(false);
    }
  };

  // The message names the waiting period from the same constant as the note under the button, so
  // the two can't disagree.
  const onRemove = () =>
    confirm({
      title: t('client:settings.phoneNumber.removeTitle'),
      message: t('client:settings.phoneNumber.removeMessage', { periodDays: PHONE_USER_CHANGE_DAYS }),
      confirmText: t('shared:common.remove'),
      destructive: true,
      // Not awaited: the dialog can close while the button on the screen shows the progress.
      onConfirm: () => void remove(),
    });

  return (
    <Screen scroll>
      <View align="center" style={layout.page}>
        <View align="center" style={layout.last}>
          <Text category="h6">{t('client:settings.phoneNumber.lastMobileChange')}</Text>
          <Text>{changedAt ? getSince(changedAt) : '–'}</Text>
        </View>
        <Button
          status="danger"
          icon="slash"
          loading={loading}
          disabled={loading || !changedAt}
          onPress={onRemove}
        >
          {t('client:settings.phoneNumber.removeMobileNumber').toUpperCase()}
        </Button>
        <Text category="c1" appearance="hint" textAlign="center">
          <Text category="c1" status="danger">
            *{' '}
          </Text>
          {t('client:settings.phoneNumber.changeEveryDays', { count: PHONE_USER_CHANGE_DAYS })}
        </Text>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { gap: 20, padding: 20 },
  last: { gap: 4 },
});
