import { useTranslation } from '../../i18n';
import { Pill, type PillProps } from '../kit/Pill';

// What holds for a person beside their name.

type Props = Omit<PillProps, 'status' | 'children'>;

export function BannedPill(props: Props) {
  const { t } = useTranslation();
  return <Pill {...props}>{t('client:user.statusPill.banned')}</Pill>;
}

export function DeletedPill(props: Props) {
  const { t } = useTranslation();
  return <Pill {...props}>{t('client:user.statusPill.deleted')}</Pill>;
}

/** `blocked`: by the user who reads it; without it the other one has blocked them. */
export function BlockedPill({ blocked, ...rest }: Props & { blocked?: boolean }) {
  const { t } = useTranslation();
  return (
    <Pill {...rest} status="danger">
      {t(blocked ? 'client:user.statusPill.blocked' : 'client:user.statusPill.blockedYou')}
    </Pill>
  );
}
