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
  const say = (key: string) => t(`client:settings.legalAge.${key}`);

  const onConfirm = async () => {
    setLoading(true);
    try {
      await callableUserLegalAgeConfirm();
      logEvent('LEGAL_AGE_CONFIRM');
      Toast.success(say('confirmed'));
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'UserConfirmLegalAge onConfirm');
      setLoading(false);
    }
  };

  return (
    <Screen scroll>
      <View style={layout.page}>
        <Text>{say('details1')}</Text>
        <Text>{say('details2')}</Text>
        <Text category="label" status="danger">
          {say('details3')}
        </Text>
        <Text category="label" status="danger">
          {say('details4')}
        </Text>
        <Button
          size="small"
          loading={loading}
          disabled={loading}
          onPress={() => void onConfirm()}
          style={layout.button}
        >
          {say('imOver18')}
        </Button>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { gap: 16, padding: 20 },
  button: { alignSelf: 'center', marginTop: 8 },
});
