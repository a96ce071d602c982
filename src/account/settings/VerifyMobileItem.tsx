/*
 * Draws the settings row of the mobile number, with a mark when it is confirmed and a red dot when
 * it is not. Unlike the legal age row it can be pressed in both states: it leads to removing a
 * confirmed number or to verifying one.
 */
import { useNavigation } from '../../core/navigation';
import { useMobileConfirmed } from '../../data/app';
import { useTranslation } from '../../i18n';
import { OnlineDot, SettingsRow } from '../../ui/kit';
import { ConfirmedMark } from './ConfirmedMark';

export function VerifyMobileItem() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // A missing value counts as not confirmed.
  const isConfirmed = !!useMobileConfirmed();
  return (
    <SettingsRow
      icon="smartphone-outline"
      title={t('client:settings.app.mobileNumberVerification')}
      description={t('client:settings.app.mobileNumberVerificationDescription')}
      right={isConfirmed ? <ConfirmedMark /> : <OnlineDot status="danger" loop />}
      onPress={() => navigation.navigate(isConfirmed ? 'REMOVE_MOBILE_NUMBER' : 'VERIFY_MOBILE_NUMBER')}
    />
  );
}
