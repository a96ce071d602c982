/*
 * Walks the user through an update of the outdated bundles: an offer, a progress page for the
 * bundle at hand, and a closing page. What to update comes from the snapshot in the store, while
 * `progress` and `isDone` decide which page is drawn. Every way out goes through `goBackToApp`,
 * which lowers the flag before it changes the route.
 */
import { useEffect, useState } from 'react';
import { unknownError } from '../../core/errors';
import { type OutdatedBundles, setLocalBundle, setShowingUpdater, store } from '../../core/store';
import { wait } from '../../core/wait';
import { TEMPLATE_ROUTE_APP } from '../navigation/linking';
import { showRootRoute } from '../navigation/remount';
import { useBundleUpdaterData } from './bundles';
import { type UpdateProgress, UpdaterDone, UpdaterProgress, UpdaterStarter } from './UpdaterPages';

const goBackToApp = () => {
  store.dispatch(setShowingUpdater(false));
  showRootRoute(TEMPLATE_ROUTE_APP);
};

/** Notes the server's versions as this device's own. */
export function Updater() {
  const { outdatedBundles, remoteBundles = {} } = useBundleUpdaterData();
  const [progress, setProgress] = useState<UpdateProgress>();
  const [isDone, setDone] = useState(false);

  // Reduced to a boolean so that the effect below depends on whether there is data, not on which
  // object holds it.
  const hasNothing = !outdatedBundles;
  useEffect(() => {
    // Opened by its address.
    if (hasNothing) goBackToApp();
  }, [hasNothing]);

  // Works on the list it was handed, which doesn't shrink while local versions catch up. Bundles
  // are stored one after another, so a failure halfway keeps those already done.
  const update = async ({ updates }: OutdatedBundles) => {
    try {
      for (const name of updates) {
        const bundle = remoteBundles[name];
        setProgress({ name, title: bundle?.title, subtitle: bundle?.subtitle });
        // So that its title is seen.
        await wait(0);
        store.dispatch(setLocalBundle(name, bundle));
      }
      // Reached only when the loop got through without throwing.
      setDone(true);
    } catch (error) {
      unknownError(error, 'Updater update');
    }
    // Runs after a failure too: with `isDone` still false the page falls back to the starter,
    // where the update can be begun again.
    setProgress(undefined);
  };

  // Asked before `progress`, so the closing page wins as soon as the update is done.
  if (isDone) return <UpdaterDone onEnd={goBackToApp} />;
  if (progress) return <UpdaterProgress progress={progress} />;
  if (!outdatedBundles) return null;
  return (
    <UpdaterStarter
      outdatedBundles={outdatedBundles}
      onUpdate={() => void update(outdatedBundles)}
      onEnd={goBackToApp}
    />
  );
}
