import { useTranslation } from '../../i18n';
import { Pill, type PillProps } from '../kit/Pill';

/** For a campaign that was deleted or that the user has left: its content stays on the device. */
export function ReadOnlyWarning(props: Omit<PillProps, 'children'>) {
  const { t } = useTranslation();
  return (
    <Pill status="warning" size="small" {...props}>
      {t('client:campaign.readOnly')}
    </Pill>
  );
}
