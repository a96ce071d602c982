import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { getRemoteConfig, REMOTE_CONFIG } from '../../core/cloud';
import buildConfig from '../../core/env';
import { t } from '../../i18n';
import { Button } from '../../ui/kit/Button';
import { Screen } from '../../ui/kit/Screen';
import { Text } from '../../ui/kit/Text';
import { compareVersions, openAppStorePage } from './versions';

/** A version that the server no longer serves gets this page in place of the app. */
function OutdatedPage() {
  const versionLatest = getRemoteConfig(REMOTE_CONFIG.VERSION_LATEST, '1.0.0');
  return (
    <Screen containerStyle={layout.page}>
      <Text category="h5" textAlign="center" accessibilityRole="header">
        {t('client:template.versionChecker.title')}
      </Text>
      <Text textAlign="center">{t('client:template.versionChecker.description')}</Text>
      <Text textAlign="center" style={layout.apart}>
        {t('client:template.versionChecker.currentVersion', { version: buildConfig.VERSION })}
      </Text>
      <Text textAlign="center">{t('client:template.versionChecker.newVersion', { versionLatest })}</Text>
      <Button onPress={openAppStorePage} style={[layout.apart, layout.button]}>
        {t('shared:common.update')}
      </Button>
    </Screen>
  );
}

export function MinVersionChecker({ children }: { children: ReactNode }) {
  const minimum = getRemoteConfig(REMOTE_CONFIG.VERSION_MIN, '0.0.0');
  return compareVersions(buildConfig.VERSION, minimum, '>=') ? children : <OutdatedPage />;
}

const layout = StyleSheet.create({
  page: { justifyContent: 'center' },
  apart: { marginTop: 20 },
  button: { marginHorizontal: '5%' },
});
