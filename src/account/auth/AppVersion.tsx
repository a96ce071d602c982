/*
 * Shows the app's version with the build in brackets; the build text is put together once, when
 * the module loads.
 */
import buildConfig from '../../core/env';
import { useTranslation } from '../../i18n';
import type { KitTextProps } from '../../ui/kit/Text';
import { Text } from '../../ui/kit/Text';

const environment = buildConfig.ENV.toUpperCase();
/**
 * With build 42, `prod` gives "42", `test` gives "42-TEST" and an empty environment "42-DEV".
 */
const build = environment === 'PROD' ? buildConfig.BUILD : `${buildConfig.BUILD}-${environment || 'DEV'}`;

interface Props extends KitTextProps {
  versionProps?: KitTextProps;
  buildProps?: KitTextProps;
}

export function AppVersion({ versionProps, buildProps, ...rest }: Props) {
  const { t } = useTranslation();
  // `versionProps` is spread last and so wins over the same prop given directly.
  return (
    <Text category="p2" textAlign="center" {...rest} {...versionProps}>
      {t('client:template.appVersion.version', { version: buildConfig.VERSION })}{' '}
      <Text category="c1" appearance="hint" {...buildProps}>
        ({build})
      </Text>
    </Text>
  );
}
