import { DrawerActions, type NavigationProp, useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { BackHandler } from 'react-native';
import { isMobile } from '../../../core/env';
import { useIsAnyDrawerOpen } from '../destinations';

export type Drawer = Pick<NavigationProp<object>, 'dispatch'>;

/**
 * On the first screen of a drawer the phone's back button opens the drawer before it leaves the app. One that was opened
 * otherwise it closes, as the platform has it.
 */
export const useBackOpensDrawer = (parentDrawer?: Drawer) => {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const isOpen = useIsAnyDrawerOpen();
  const isOpenedByBack = useRef(false);
  useEffect(() => {
    if (!isOpen) isOpenedByBack.current = false;
    if (!isMobile || !isFocused) return undefined;
    const listener = BackHandler.addEventListener('hardwareBackPress', () => {
      if (isOpen) {
        // Unasked, the drawer would close, and the next press open it again: nobody could leave.
        if (isOpenedByBack.current) BackHandler.exitApp();
        return isOpenedByBack.current;
      }
      isOpenedByBack.current = true;
      (parentDrawer ?? navigation.getParent())?.dispatch(DrawerActions.openDrawer());
      return true;
    });
    return () => listener.remove();
  }, [navigation, parentDrawer, isFocused, isOpen]);
};
