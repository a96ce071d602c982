import { persist } from '../../core/persist';
import { storage } from '../../platform/storage';
import { notifications } from '.';

const TOKEN_KEY = 'ZUND_NOTIFICATION_TOKEN_KEY';

/** What this device registered last, so that a new token takes the old one's place. */
export const getCurrentToken = async () => (await storage.getItem(TOKEN_KEY)) || undefined;
export const setCurrentToken = (token?: string) =>
  token ? storage.setItem(TOKEN_KEY, token) : storage.removeItem(TOKEN_KEY);

/** What is sent to it arrives nowhere any more. It stays stored until that is done. */
export const forgetToken = async () => {
  await notifications.deleteNotificationToken();
  await setCurrentToken();
};

/**
 * While nobody is signed in. After a logout without a network this phone would go on showing the messages of the user
 * before: the token goes as soon as there is a network. Answers what calls it off.
 */
export const forgetLeftToken = () => {
  let isWanted = true;
  void persist(async () => {
    if (isWanted && (await getCurrentToken())) await forgetToken();
  });
  return () => {
    isWanted = false;
  };
};
