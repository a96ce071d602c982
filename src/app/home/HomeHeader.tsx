import { DrawerActions, useNavigation } from '@react-navigation/native';
import { useTranslation } from '../../i18n';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { AdAwareHeader, HeaderLeftIcon } from '../navigation/header';
import { DrawerIcon } from '../navigation/header/DrawerIcon';

/** Opens the main menu where it does not stand open. */
export function HomeHeader() {
  const { t } = useTranslation();
  const drawer = useNavigation().getParent();
  if (useIsLargeScreen()) return null;
  return (
    <AdAwareHeader
      headerLeft={
        <HeaderLeftIcon
          icon={() => <DrawerIcon parentDrawer={drawer} />}
          accessibilityLabel={t('client:template.header.menu')}
          onPress={() => drawer?.dispatch(DrawerActions.openDrawer())}
        />
      }
    />
  );
}
