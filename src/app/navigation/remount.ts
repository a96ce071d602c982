import { wait } from '../../core/wait';
import { getNavigation } from './container';
import { TEMPLATE_ROUTE_APP, TEMPLATE_ROUTE_LOADING } from './linking';

/** In place of the whole app, or the app afresh. */
export const showRootRoute = (name: string) => getNavigation()?.resetRoot({ index: 0, routes: [{ name }] });

/** Takes the whole app down behind the loading screen, runs the callback, and builds the app afresh. */
export const executeUnmounted = async (callback?: () => unknown) => {
  if (!getNavigation()) return;
  showRootRoute(TEMPLATE_ROUTE_LOADING);
  await wait();
  try {
    await callback?.();
  } finally {
    await wait();
    showRootRoute(TEMPLATE_ROUTE_APP);
  }
};

export const remountApp = () => executeUnmounted();
