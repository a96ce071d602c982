/*
 * Shows what confirming the legal age means and sends the confirmation when the button is pressed.
 * On success the event is logged, a toast is shown and the screen closes; on failure the error is
 * reported and the screen stays open for another try. The row in the settings changes by the user
 * record, not by anything handed back from here.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableUserLegalAgeConfirm } from '../../core/callables';
import { unknownError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { Button, Screen, Text, View } from '../../ui/kit';

/** The user's word is all that is asked for. */
export function UserConfirmLegalAge() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [loading, setLoading] = useState(false);

  const onConfirm = async () => {
    // Disables the button while the call runs, so that a second press does not send the
    // confirmation again.
    setLoading(true);
    try {
      // What follows depends on this call: if it rejects, there is no event, no toast and no way
      // back, and control goes to the catch.
      await callableUserLegalAgeConfirm();
      logEvent('LEGAL_AGE_CONFIRM');
      Toast.success(t('client:settings.legalAge.confirmed'));
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'UserConfirmLegalAge onConfirm');
    } finally {
      // In finally, so that the button works again after a failure too.
      setLoading(false);
    }
  };

  return (
    <Screen scroll>
      <View style={layout.page}>
        <Text>{t('client:settings.legalAge.details1')}</Text>
        <Text>{t('client:settings.legalAge.details2')}</Text>
        <Text category="label" status="danger">
          {t('client:settings.legalAge.details3')}
        </Text>
        <Text category="label" status="danger">
          {t('client:settings.legalAge.details4')}
        </Text>
        <Button
          size="small"
          loading={loading}
          disabled={loading}
          onPress={() => void onConfirm()}
          style={layout.button}
        >
          {t('client:settings.legalAge.imOver18')}
        </Button>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { gap: 16, padding: 20 },
  button: { alignSelf: 'center', marginTop: 8 },
});
