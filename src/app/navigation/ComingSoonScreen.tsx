import { useTranslation } from '../../i18n';
import { PlaceholderView } from '../../ui/kit/PlaceholderView';
import { Screen } from '../../ui/kit/Screen';

/** Stands in for a screen that is still to be built. */
export const comingSoon = (iconName: string) =>
  function ComingSoonScreen() {
    const { t } = useTranslation();
    return (
      <Screen>
        <PlaceholderView customProps={{ iconName, title: t('shared:common.comingSoon') }} />
      </Screen>
    );
  };
