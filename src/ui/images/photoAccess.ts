import { Linking } from 'react-native';
import { t } from '../../i18n';
import { select } from '../modal/select';

/** After a refusal only the system's own settings can allow it. */
export const askToChangeSettings = (to: 'photos' | 'camera') =>
  select({
    title: t(`client:permissions.${to}.title`),
    message: t(`client:permissions.${to}.message`),
    options: [{ text: t('client:permissions.goToSettings'), onSelect: () => void Linking.openSettings() }],
  });
