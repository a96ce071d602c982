import { DrawerActions } from '@react-navigation/native';
import { useCallback } from 'react';
import { useNavigation } from '../../core/navigation';
import { layers } from '../../platform/layers';

/** Opens what stands beside the menu, which goes out of its way, also when it was there already. */
export const useOpenBesideMenu = () => {
  const navigation = useNavigation();
  return useCallback(
    (route: 'WELCOME_STACK' | 'LOOKING_FOR_PLAYERS_STACK') => {
      layers.enterNextPage();
      navigation.navigate(route);
      navigation.dispatch(DrawerActions.closeDrawer());
    },
    [navigation],
  );
};
