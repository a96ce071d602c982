/*
 * A tiny button that opens the CONTACT_US route and passes the context AUTH along, whatever screen
 * it is shown on.
 */
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Button } from '../../ui/kit/Button';

export function HelpButton() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <Button
      size="tiny"
      status="basic"
      icon="support"
      iconPack="FontAwesome"
      onPress={() => navigation.navigate('CONTACT_US', { context: 'AUTH' })}
    >
      {t('client:auth.needHelp')}
    </Button>
  );
}
