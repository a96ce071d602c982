import { dbUsersPrivateLocale } from '../../data/app/references';
import { useUserPrivate } from '../../data/app/users';
import { useUserLanguage } from '../../i18n/useUserLanguage';
import { useDataLoader } from '../../messaging/loaders/useDataLoader';
import { usePresenceIndicator } from '../../messaging/presence/usePresenceIndicator';
import { useMessageQueue } from '../../messaging/queue/useMessageQueue';
import { useShowInterstitialAd } from '../ads';
import { useEditorAtHand } from '../images/useEditorAtHand';
import { usePopWhatsNew } from '../news/usePopWhatsNew';
import { useAnswersAloud } from '../notifications/useAnswersAloud';
import { useMessagesElsewhere } from '../notifications/useMessagesElsewhere';
import { useNotifications } from '../notifications/useNotifications';
import { useRefusedEdits } from './useRefusedEdits';

const writeLocale = (userId: string, locale: string) => dbUsersPrivateLocale(userId).set(locale);

/**
 * What runs for as long as somebody is signed in; it starts and ends with the main drawer. Each piece is a hook, called
 * here in the order in which they rely on one another: loading the user's data, the language, the message queue,
 * presence, refused edits, notifications, messages and answers told aloud, interstitial ads, the news page, the editor of pictures.
 */
export const useBackgroundWork = () => {
  useDataLoader();
  const [record] = useUserPrivate();
  useUserLanguage(record?.locale, writeLocale);
  useMessageQueue();
  usePresenceIndicator();
  useRefusedEdits();
  useNotifications();
  useMessagesElsewhere();
  useAnswersAloud();
  useShowInterstitialAd();
  usePopWhatsNew();
  useEditorAtHand();
};
