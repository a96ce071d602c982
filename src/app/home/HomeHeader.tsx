/*
 * Shows a header with a menu button on small screens and nothing on large ones. The button asks
 * the parent navigator to open its drawer, so the screen has to be nested in one.
 */
import { DrawerActions, useNavigation } from '@react-navigation/native';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { AdAwareHeader, HeaderLeftIcon } from '../navigation/header';
import { DrawerIcon } from '../navigation/header/DrawerIcon';

/** Opens the main menu where it does not stand open. */
export function HomeHeader() {
  // Undefined without a parent navigator; a press then does nothing.
  const drawer = useNavigation().getParent();
  if (useIsLargeScreen()) return null;
  return (
    <AdAwareHeader
      headerLeft={
        <HeaderLeftIcon
          icon={() => <DrawerIcon parentDrawer={drawer} />}
          onPress={() => drawer?.dispatch(DrawerActions.openDrawer())}
        />
      }
    />
  );
}
