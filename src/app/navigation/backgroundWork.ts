import { useDataLoader } from '../../messaging/loaders/useDataLoader';
import { usePresenceIndicator } from '../../messaging/presence/usePresenceIndicator';
import { useMessageQueue } from '../../messaging/queue/useMessageQueue';

/**
 * What runs for as long as somebody is signed in; it starts and ends with the main drawer. Each piece is a hook, called
 * here in the order in which they rely on one another: loading the user's data, the language, the message queue,
 * presence, notifications, interstitial ads, the news page.
 */
export const useBackgroundWork = () => {
  const isChatListLoading = useDataLoader();
  useMessageQueue();
  usePresenceIndicator();
  return { isChatListLoading };
};
