import { DrawerActions } from '@react-navigation/native';
import { useCallback } from 'react';
import { tellPressed } from '../../app/navigation';
import { useNavigation } from '../../core/navigation';
import { layers } from '../../platform/layers';

/** Opens what stands beside the menu, which goes out of its way, also when it was there already. */
export const useOpenBesideMenu = () => {
  const navigation = useNavigation();
  return useCallback(
    (route: 'WELCOME_STACK' | 'LOOKING_FOR_PLAYERS_STACK') => {
      tellPressed(route);
      layers.enterNextPage();
      navigation.navigate(route);
      navigation.dispatch(DrawerActions.closeDrawer());
    },
    [navigation],
  );
};
