/*
 * Draws the settings row of the legal age confirmation in one of two states, read from the user
 * record. Unconfirmed, it explains itself and opens the confirmation screen; confirmed, it carries
 * a mark and has no description, arrow or press handler.
 */
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { SettingsRow } from '../../ui/kit';
import { ConfirmedMark } from './ConfirmedMark';

/** Once confirmed it cannot be undone, so the row leads nowhere. */
export function ConfirmLegalAgeItem() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [user] = useUser(useUserId());
  // A user record that has not arrived counts as unconfirmed.
  const isConfirmed = !!user?.protected?.legalAge;
  return (
    <SettingsRow
      icon="id-badge"
      pack="Octicons"
      title={t('client:settings.app.legalAgeConfirmation')}
      description={isConfirmed ? undefined : t('client:settings.app.legalAgeConfirmationDetails')}
      right={isConfirmed && <ConfirmedMark />}
      rightArrow={!isConfirmed}
      onPress={isConfirmed ? undefined : () => navigation.navigate('USER_CONFIRM_LEGAL_AGE')}
    />
  );
}
