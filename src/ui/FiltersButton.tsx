import { useTranslation } from '../i18n';
import { Button, type ButtonProps } from './kit/Button';

interface Props extends Omit<ButtonProps, 'icon' | 'appearance' | 'status' | 'accessibilityLabel'> {
  /** How many conditions are set. */
  count: number;
}

/** Opens what narrows a list, and tells by its colour and its name that something does. */
export function FiltersButton({ count, ...rest }: Props) {
  const { t } = useTranslation();
  const title = t('client:lookingForPlayers.filters.title');
  return (
    <Button
      icon="funnel-outline"
      appearance={count ? 'filled' : 'ghost'}
      status={count ? 'primary' : 'basic'}
      accessibilityLabel={count ? `${title}: ${count}` : title}
      {...rest}
    />
  );
}
