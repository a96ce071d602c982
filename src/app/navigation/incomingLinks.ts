import { Linking } from 'react-native';
import type { DynamicLink } from '../../core/dynamicLinks';

// Short links arrive as every link does: through the operating system, or in the address bar.

let isInitialLinkTaken = false;

/** Given out once: whoever asks again after a logout must not open it for the next user. */
export const dynamicLinksGetInitialLink = async (): Promise<DynamicLink | undefined> => {
  if (isInitialLinkTaken) return undefined;
  isInitialLinkTaken = true;
  const url = await Linking.getInitialURL();
  return url ? { url } : undefined;
};

export const dynamicLinksOnLink = (callback: (link: DynamicLink) => void) => {
  const subscription = Linking.addEventListener('url', callback);
  return () => subscription.remove();
};
