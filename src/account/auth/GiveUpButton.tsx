import { logout } from '../../app/logout/logout';
import { catchInternalError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { Button } from '../../ui/kit';

export function GiveUpButton({ disabled }: { disabled?: boolean }) {
  const { t } = useTranslation();
  return (
    <Button
      size="tiny"
      status="danger"
      disabled={disabled}
      onPress={() => void logout().catch(catchInternalError('GiveUpButton'))}
    >
      {t('client:auth.quitSignUpProcess')}
    </Button>
  );
}
