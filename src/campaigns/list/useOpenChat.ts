import { DrawerActions } from '@react-navigation/native';
import { useCallback } from 'react';
import { navigateToChat } from '../../app/navigation';
import type { ChatType } from '../../core/chatEnums';
import { useNavigation } from '../../core/navigation';

/** Opens a chat and closes the menu that lies over it. */
export const useOpenChat = (type: ChatType, chatId: string) => {
  const navigation = useNavigation();
  return useCallback(() => {
    navigateToChat(type, chatId);
    navigation.dispatch(DrawerActions.closeDrawer());
  }, [navigation, type, chatId]);
};
