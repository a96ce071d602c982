import { useEffect, useState } from 'react';
import { useUserId } from '../../core/store';
import { wait } from '../../core/wait';
import { fsChats } from '../../data/app';
import type { Release } from '../../data/local/types';
import { messagingSettings } from '../settings';
import { startCampaignsActiveLoader } from './activeCampaigns';
import { startAskingToJoinLoader } from './askingToJoin';
import { startCampaignsLoader } from './campaigns';
import { startContactsLoader } from './contacts';
import { useSayLoadingChatList } from './loadingChatList';
import { startLookingForPlayersLoader } from './lookingForPlayers';
import { startNewMessagesLoader } from './newMessages';
import { useFirstLoad } from './useFirstLoad';
import { startUserCampaignsLoader } from './userCampaigns';

type UserId = string | undefined;

const useUserCampaignsLoader = (userId: UserId) =>
  useFirstLoad(userId ? onLoaded => startUserCampaignsLoader(userId, onLoaded) : undefined, [userId]);

/** Waits for the user's own records: without them a campaign gets no place in the chat list. */
const useCampaignsLoader = (userId: UserId, isWaiting: boolean) => {
  const [isComplete, setIsComplete] = useState(false);
  const start = (onLoaded: () => void) =>
    startCampaignsLoader(userId ?? '', { onLoaded, onComplete: () => setIsComplete(true) });
  const loading = useFirstLoad(userId && !isWaiting ? start : undefined, [userId, isWaiting]);
  return { loading, isComplete };
};

const useUserContactsLoader = (userId: UserId) =>
  useFirstLoad(userId ? onLoaded => startContactsLoader(userId, onLoaded) : undefined, [userId]);

const createLoader =
  (start: (userId: string) => Release) =>
  (userId: UserId, isWaiting = false) =>
    useEffect(() => (userId && !isWaiting ? start(userId) : undefined), [userId, isWaiting]);

const useLookingForPlayersLoader = createLoader(startLookingForPlayersLoader);
const useAskingToJoinLoader = createLoader(startAskingToJoinLoader);
const useCampaignsActiveLoader = createLoader(startCampaignsActiveLoader);
const useNewMessagesLoader = createLoader(startNewMessagesLoader);

/** Gives the user on when the first screen has had its time; a device without chats has nothing to show before. */
const useHeadStart = (userId: UserId) => {
  const [ready, setReady] = useState<UserId>();
  useEffect(() => {
    let isOver = false;
    const start = () => !isOver && setReady(userId);
    const waitForScreen = async () => {
      if (await fsChats.localCount()) await wait(messagingSettings.headStart);
    };
    waitForScreen().then(start, start);
    return () => {
      isOver = true;
    };
  }, [userId]);
  return userId === ready ? userId : undefined;
};

/**
 * Keeps this device in step with the cloud while a user is signed in. `useLoadingChatList` says until when the chat list
 * lacks what it needs.
 */
export const useDataLoader = () => {
  const userId = useHeadStart(useUserId());
  const loadingUserCampaigns = useUserCampaignsLoader(userId);
  const { loading, isComplete } = useCampaignsLoader(userId, loadingUserCampaigns);
  const loadingContacts = useUserContactsLoader(userId);
  useLookingForPlayersLoader(userId);
  useAskingToJoinLoader(userId);
  // What they follow is there after the first loads, which they would only hold up.
  useCampaignsActiveLoader(userId, !isComplete);
  useNewMessagesLoader(userId, !isComplete);
  useSayLoadingChatList(loading || loadingUserCampaigns || loadingContacts);
};
