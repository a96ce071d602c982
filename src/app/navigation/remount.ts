import { wait } from '../../core/wait';
import { getNavigation } from './container';
import { TEMPLATE_ROUTE_APP, TEMPLATE_ROUTE_LOADING } from './linking';

/** Takes the whole app down behind the loading screen, runs the callback, and builds the app afresh. */
export const executeUnmounted = async (callback?: () => unknown) => {
  const navigation = getNavigation();
  if (!navigation) return;
  const show = (name: string) => navigation.resetRoot({ index: 0, routes: [{ name }] });
  show(TEMPLATE_ROUTE_LOADING);
  await wait();
  try {
    await callback?.();
  } finally {
    await wait();
    show(TEMPLATE_ROUTE_APP);
  }
};

export const remountApp = () => executeUnmounted();
