/*
 * Draws a centred hint followed by a link in the same line, which opens the screen where users
 * confirm their age. Its texts come from the translation hook, so they follow a change of
 * language.
 */
import { useNavigation } from '../core/navigation';
import { useTranslation } from '../i18n';
import { Text } from '../ui/kit';

/** For those who can't choose every type of campaign yet. */
export function ConfirmAgeWarning() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <Text category="c1" appearance="hint" textAlign="center" mv={8}>
      {t('client:lookingForPlayers.edit.ageVerification')}{' '}
      <Text
        status="info"
        accessibilityRole="link"
        onPress={() => navigation.navigate('USER_CONFIRM_LEGAL_AGE')}
        style={{ textDecorationLine: 'underline' }}
      >
        {t('client:lookingForPlayers.edit.confirmAgeHere')}
      </Text>
    </Text>
  );
}
