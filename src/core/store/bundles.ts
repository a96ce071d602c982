import { createAction, createSlice, on } from './slice';

/** A content bundle is named like the local database that is built from it. */
export interface Bundle {
  _version: number;
  title?: string;
  subtitle?: string;
  docsCount?: number;
  size?: number;
}
export type Bundles = Record<string, Bundle | undefined>;

/** What the server has newer than this device. */
export interface OutdatedBundles {
  /** Names, in the order in which they were tracked. */
  updates: string[];
  docsCount: number;
  /** Bytes. */
  size: number;
}

interface BundleState {
  localBundles: Bundles;
  remoteBundles: Bundles;
}

export interface BundleSessionState {
  trackedBundles: string[];
  showingUpdater: boolean;
  updaterData?: { outdatedBundles: OutdatedBundles; remoteBundles: Bundles };
}

const initialBundle: BundleState = { localBundles: {}, remoteBundles: {} };
const initialSession: BundleSessionState = {
  trackedBundles: [],
  showingUpdater: false,
  updaterData: undefined,
};

const named = (bundleName: string, bundle?: Bundle) => ({ bundleName, bundle });

/** Without a bundle the record is removed; its name stays. */
export const setLocalBundle = createAction('BUNDLE_SET_LOCAL_BUNDLE', named);
export const setRemoteBundle = createAction('BUNDLE_SET_REMOTE_BUNDLE', named);
export const addTrackedBundle = createAction('BUNDLE_SESSION_ADD_TRACKED_BUNDLE', (name: string) => name);
export const remTrackedBundle = createAction('BUNDLE_SESSION_REM_TRACKED_BUNDLE', (name: string) => name);
export const setShowingUpdater = createAction('BUNDLE_SESSION_SET_SHOWING_UPDATER', (flag: boolean) => flag);
export const setUpdaterData = createAction(
  'BUNDLE_SESSION_SET_UPDATER_DATA',
  (outdatedBundles: OutdatedBundles, remoteBundles: Bundles) => ({ outdatedBundles, remoteBundles }),
);

export const bundleReducer = createSlice(
  initialBundle,
  on(setLocalBundle, (state, { bundleName, bundle }) => ({
    ...state,
    localBundles: { ...state.localBundles, [bundleName]: bundle },
  })),
  on(setRemoteBundle, (state, { bundleName, bundle }) => ({
    ...state,
    remoteBundles: { ...state.remoteBundles, [bundleName]: bundle },
  })),
);

export const bundleSessionReducer = createSlice(
  initialSession,
  on(addTrackedBundle, (state, name) =>
    state.trackedBundles.includes(name)
      ? state
      : { ...state, trackedBundles: [...state.trackedBundles, name] },
  ),
  on(remTrackedBundle, (state, name) => ({
    ...state,
    trackedBundles: state.trackedBundles.filter(tracked => tracked !== name),
  })),
  on(setShowingUpdater, (state, showingUpdater) => ({ ...state, showingUpdater })),
  on(setUpdaterData, (state, updaterData) => ({ ...state, updaterData })),
);
