import { getRemoteConfig, REMOTE_CONFIG } from '../../core/cloud';
import buildConfig from '../../core/env';
import { t } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen } from '../../ui/kit/Screen';
import { openAppStorePage } from './versions';

const say = (key: string, values?: Record<string, string>) =>
  t(`client:template.versionChecker.${key}`, values);

/** A version that the server no longer serves gets this page in place of the app. */
export default function OutdatedPage() {
  const versionLatest = getRemoteConfig(REMOTE_CONFIG.VERSION_LATEST, '1.0.0');
  const lines = [
    say('description'),
    '',
    say('currentVersion', { version: buildConfig.VERSION }),
    say('newVersion', { versionLatest }),
  ];
  return (
    <Screen>
      <DataHandlerView
        refetch={openAppStorePage}
        customProps={{
          emptyTitle: say('title'),
          emptyText: lines.join('\n'),
          retryButtonText: t('shared:common.update'),
        }}
      />
    </Screen>
  );
}
