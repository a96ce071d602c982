import { useDrawerStatus } from '@react-navigation/drawer';
import { useEffect } from 'react';
import { Keyboard } from 'react-native';
import { IS_ANY_DRAWER_OPEN, setSyncData } from '../../core/syncData';

/**
 * Called inside a drawer's content: no keyboard stays open when the drawer moves. A closed one takes it from nobody: its
 * content may come after the chat, when people write there already.
 */
export const useDrawerKeyboardController = () => {
  const isOpen = useDrawerStatus() === 'open';
  useEffect(() => {
    setSyncData(IS_ANY_DRAWER_OPEN, isOpen);
    if (!isOpen) return undefined;
    Keyboard.dismiss();
    return () => {
      Keyboard.dismiss();
      setSyncData(IS_ANY_DRAWER_OPEN, false);
    };
  }, [isOpen]);
};
