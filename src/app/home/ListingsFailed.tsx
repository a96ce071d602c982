import { useTranslation } from '../../i18n';
import { Button, CompactEmptyView } from '../../ui/kit';

/** In place of listings that could not be fetched; without a connection there is nothing to press. */
export function ListingsFailed({ onRetry }: { onRetry?: () => void }) {
  const { t } = useTranslation();
  return (
    <CompactEmptyView
      icon={onRetry ? 'alert-circle-outline' : 'wifi-off-outline'}
      text={t(onRetry ? 'client:template.errors.generic' : 'client:template.dataHandlerView.errorText')}
      textComponent={
        onRetry && (
          <Button size="small" appearance="outline" onPress={onRetry}>
            {t('client:template.dataHandlerView.retry')}
          </Button>
        )
      }
    />
  );
}
