import { logout } from '../../app/logout/logout';
import { callableUserQuitSignUp } from '../../core/callables';
import { catchInternalError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { Button } from '../../ui/kit/Button';

const quit = () => {
  // Nobody has to wait for it: the way out must not depend on the network.
  callableUserQuitSignUp().catch(catchInternalError('GiveUpButton callableUserQuitSignUp'));
  logout().catch(catchInternalError('GiveUpButton'));
};

export function GiveUpButton({ disabled }: { disabled?: boolean }) {
  const { t } = useTranslation();
  return (
    <Button size="tiny" status="danger" disabled={disabled} onPress={quit}>
      {t('client:auth.quitSignUpProcess')}
    </Button>
  );
}
