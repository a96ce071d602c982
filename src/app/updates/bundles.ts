/*
 * Compares the bundle versions held on this device with those known from the server, and gives
 * access to the store's bundle state. Plain selectors are the base; the `use` functions subscribe
 * a component to them, and the `get` functions read the store once, outside of rendering.
 * `findOutdatedBundles` does the comparison without touching the store, so the hook, the getter
 * and the tests share it.
 */
import { useMemo } from 'react';
import {
  type AppState,
  type Bundle,
  type BundleSessionState,
  type Bundles,
  type OutdatedBundles,
  store,
  useSelector,
} from '../../core/store';

/**
 * One shared object, so that the selector returns the same reference each time there is no data. A
 * fresh `{}` per call would look like a change to `useSelector` and render again for nothing.
 */
const NO_DATA: Partial<NonNullable<BundleSessionState['updaterData']>> = {};

export const selectTrackedBundles = (state: AppState) => state.bundleSession.trackedBundles;
export const selectBundleLocalAll = (state: AppState): Bundles | undefined => state.bundle?.localBundles;
export const selectBundleRemoteAll = (state: AppState): Bundles | undefined => state.bundle?.remoteBundles;
const selectUpdaterData = (state: AppState) => state.bundleSession.updaterData ?? NO_DATA;
const selectIsShowingUpdater = (state: AppState) => state.bundleSession.showingUpdater;

export const useTrackedBundles = () => useSelector(selectTrackedBundles);
export const getTrackedBundles = () => selectTrackedBundles(store.getState());
export const useBundleLocalAll = () => useSelector(selectBundleLocalAll);
export const getBundleLocalAll = () => selectBundleLocalAll(store.getState());
export const useBundleRemoteAll = () => useSelector(selectBundleRemoteAll);
export const getBundleRemoteAll = () => selectBundleRemoteAll(store.getState());
export const useBundleUpdaterData = () => useSelector(selectUpdaterData);
/** @public */
export const getBundleUpdaterData = () => selectUpdaterData(store.getState());
export const useBundleIsShowingUpdater = () => useSelector(selectIsShowingUpdater);
/** @public */
export const getBundleIsShowingUpdater = () => selectIsShowingUpdater(store.getState());

/**
 * A missing bundle counts as version 0. One that this device has never stored is thus outdated by
 * any positive remote version, and one that the server lacks is not outdated by a local version of
 * 0 or more.
 */
const getVersion = (bundle?: Bundle) => bundle?._version ?? 0;

export const findOutdatedBundles = (
  tracked: readonly string[],
  local: Bundles = {},
  remote: Bundles = {},
): OutdatedBundles | undefined => {
  // Strictly newer: equal versions are left out, and so is a remote one that is older. The order
  // of `tracked` is kept.
  const updates = tracked.filter(name => getVersion(remote[name]) > getVersion(local[name]));
  // Bundles without the field add 0 to the total.
  const sum = (field: 'docsCount' | 'size') =>
    updates.reduce((total, name) => total + (remote[name]?.[field] ?? 0), 0);
  // Undefined instead of an empty list, so callers can test the result itself for whether there is
  // anything to offer.
  return updates.length > 0 ? { updates, docsCount: sum('docsCount'), size: sum('size') } : undefined;
};

export const useOutdatedBundles = () => {
  const [tracked, local, remote] = [useTrackedBundles(), useBundleLocalAll(), useBundleRemoteAll()];
  // The comparison builds a new object on each run; the memo keeps the old one until one of the
  // three inputs changes.
  return useMemo(() => findOutdatedBundles(tracked, local, remote), [tracked, local, remote]);
};
export const getOutdatedBundles = () =>
  findOutdatedBundles(getTrackedBundles(), getBundleLocalAll(), getBundleRemoteAll());
