import { useDrawerStatus } from '@react-navigation/drawer';
import { useEffect } from 'react';
import { Keyboard } from 'react-native';
import { IS_ANY_DRAWER_OPEN, setSyncData } from '../../core/syncData';

/** Called inside a drawer's content: no keyboard stays open when the drawer moves. */
export const useDrawerKeyboardController = () => {
  const isOpen = useDrawerStatus() === 'open';
  useEffect(() => {
    Keyboard.dismiss();
    setSyncData(IS_ANY_DRAWER_OPEN, isOpen);
    return isOpen ? () => setSyncData(IS_ANY_DRAWER_OPEN, false) : undefined;
  }, [isOpen]);
};
