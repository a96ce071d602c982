import { Linking } from 'react-native';
import { resolveDynamicLink } from '../../core/dynamicLinks';
import buildConfig from '../../core/env';
import { dynamicLinksGetInitialLink, dynamicLinksOnLink } from './incomingLinks';
import { LINKING as APP_LINKING, LINKING_OPTIONS, type LinkingEntry, ROUTES } from './routes';

/** @public */
export { LINKING_OPTIONS, ROUTES };

/** The root stack's four routes: the app, and what takes its place while it is torn down or replaced. */
export const TEMPLATE_ROUTE_APP = 'TEMPLATE_ROUTE_APP';
export const TEMPLATE_ROUTE_LOADING = 'TEMPLATE_LOADING';
export const TEMPLATE_ROUTE_LOGOUT = 'TEMPLATE_LOGOUT';
export const TEMPLATE_ROUTE_UPDATER = 'TEMPLATE_UPDATER';

export const TEMPLATE_ROUTE_LOADING_PATH = 'loading';
export const TEMPLATE_ROUTE_LOGOUT_PATH = 'logout';
export const TEMPLATE_ROUTE_UPDATER_PATH = 'updater';

/** The long form of a short link; any other address, and one that cannot be resolved, stays as it is. */
export const processLink = async (url?: string | null) => {
  if (!url) return undefined;
  try {
    return (await resolveDynamicLink(url)).url;
  } catch {
    return url;
  }
};

const getInitialURL = async () => {
  const url = await Linking.getInitialURL();
  return processLink(url ?? (await dynamicLinksGetInitialLink())?.url);
};

type Listener = (url: string) => void;

const subscribe = (listener: Listener) =>
  dynamicLinksOnLink(({ url }) => {
    void processLink(url).then(resolved => resolved && listener(resolved));
  });

const screens: Record<string, LinkingEntry | string> = {
  [TEMPLATE_ROUTE_APP]: { path: '/', ...APP_LINKING.config },
  [TEMPLATE_ROUTE_LOADING]: TEMPLATE_ROUTE_LOADING_PATH,
  [TEMPLATE_ROUTE_LOGOUT]: TEMPLATE_ROUTE_LOGOUT_PATH,
  [TEMPLATE_ROUTE_UPDATER]: TEMPLATE_ROUTE_UPDATER_PATH,
};

/** The two URL sources and the prefixes serve phones; in a browser the address bar does. */
export const LINKING = {
  prefixes: [buildConfig.DEEP_LINK, buildConfig.WEBSITE]
    .filter(host => host !== '')
    .map(host => `https://${host}`),
  config: { screens },
  getInitialURL,
  subscribe,
};
