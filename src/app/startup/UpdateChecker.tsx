import { useEffect } from 'react';
import { REMOTE_CONFIG, useRemoteSetting } from '../../core/cloud';
import buildConfig, { isDev } from '../../core/env';
import { SECOND } from '../../core/time';
import { t } from '../../i18n';
import { confirm } from '../../ui/modal/confirm';
import { compareVersions, openAppStorePage } from './versions';

/** Not while the user is still arriving. */
const OFFER_DELAY = 5 * SECOND;

const offerUpdate = (latest: string) => {
  if (!compareVersions(buildConfig.VERSION, latest, '<')) return;
  confirm({
    title: t('client:template.newVersion.title'),
    message: t('client:template.newVersion.text', { displayName: buildConfig.DISPLAY_NAME }),
    confirmText: t('shared:common.download'),
    onConfirm: openAppStorePage,
    cancelText: t('shared:common.cancel'),
  });
};

export function UpdateChecker() {
  const latest = useRemoteSetting(REMOTE_CONFIG.VERSION_LATEST, '1.0.0');
  useEffect(() => {
    if (isDev) return undefined;
    const timer = setTimeout(() => offerUpdate(latest), OFFER_DELAY);
    return () => clearTimeout(timer);
  }, [latest]);
  return null;
}
