import { dynamicLinksGetInitialLink, dynamicLinksOnLink } from '../navigation/incomingLinks';

type OnLink = (url: string, hasOpenedApp: boolean) => void;

let unsubscribe: (() => void) | undefined;

/** Tells of the link that opened the app and of those that come while it runs. */
export const registerForLinks = (callback: OnLink) => {
  dynamicLinksGetInitialLink()
    .then(link => link && callback(link.url, true))
    .catch(() => undefined); // the app opens where it always does
  unsubscribe = dynamicLinksOnLink(({ url }) => {
    if (url) callback(url, false);
  });
  return unsubscribe;
};

/** @public */
export const unregisterForLinks = () => {
  unsubscribe?.();
  unsubscribe = undefined;
};
