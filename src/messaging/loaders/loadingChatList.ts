import { useEffect } from 'react';
import { clearSyncData, LOADING_CHAT_LIST, setSyncData, useSyncData } from '../../core/syncData';

/** Whether the first load of the user's chats still runs: until then a chat that is missing may yet come. */
export const useLoadingChatList = () => useSyncData(LOADING_CHAT_LIST, true)[0];

/** For the loaders. What they have said ends with them. */
export const useSayLoadingChatList = (isLoading: boolean) =>
  useEffect(() => {
    setSyncData(LOADING_CHAT_LIST, isLoading);
    return () => clearSyncData(LOADING_CHAT_LIST);
  }, [isLoading]);
