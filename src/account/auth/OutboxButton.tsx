/*
 * Opens the outbox if openOutbox exists on this platform or build, then calls the optional onOpen
 * at once, without waiting for the opening to finish.
 */
import { openOutbox } from '../../core/links';
import { useTranslation } from '../../i18n';
import { Button } from '../../ui/kit/Button';

/** Leads to the mails of a local server. */
export function OutboxButton({ onOpen }: { onOpen?: () => void }) {
  const { t } = useTranslation();
  return (
    <Button
      icon="external-link-outline"
      accessibilityRole="link"
      onPress={() => {
        void openOutbox?.();
        onOpen?.();
      }}
    >
      {t('client:auth.verifyEmail.openOutbox')}
    </Button>
  );
}
