import { getRemoteConfig, REMOTE_CONFIG } from '../../core/cloud';
import buildConfig from '../../core/env';
import { t } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen } from '../../ui/kit/Screen';
import { openAppStorePage } from './versions';

/** A version that the server no longer serves gets this page in place of the app. */
export default function OutdatedPage() {
  const versionLatest = getRemoteConfig(REMOTE_CONFIG.VERSION_LATEST, '1.0.0');
  const lines = [
    t('client:template.versionChecker.description'),
    '',
    t('client:template.versionChecker.currentVersion', { version: buildConfig.VERSION }),
    t('client:template.versionChecker.newVersion', { versionLatest }),
  ];
  return (
    <Screen>
      <DataHandlerView
        refetch={openAppStorePage}
        customProps={{
          emptyTitle: t('client:template.versionChecker.title'),
          emptyText: lines.join('\n'),
          retryButtonText: t('shared:common.update'),
        }}
      />
    </Screen>
  );
}
