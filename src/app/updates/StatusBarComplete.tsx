import { useIsConnected } from '../../core/connectivity';
import { useIsLoadingData } from '../../data/refs/loadingRegistry';
import type { KitViewProps } from '../../ui/kit/View';
import { useBundleIsShowingUpdater } from './bundles';
import { StatusBarOffline, StatusBarPendingSync, StatusBarUpdating } from './StatusBarLoading';
import { StatusBarNewVersion } from './StatusBarNewVersion';
import { useFirestoreHavePendingWrites } from './useFirestoreHavePendingWrites';

/** Tells also of loading, of what waits for the server and of newer data. */
export default function StatusBarComplete(props: KitViewProps) {
  const isUpdating = useBundleIsShowingUpdater();
  const isConnected = useIsConnected();
  const isLoading = useIsLoadingData();
  const havePendingWrites = useFirestoreHavePendingWrites();
  if (isUpdating) return null;
  if (!isConnected) return <StatusBarOffline {...props} havePendingWrites={havePendingWrites} />;
  if (isLoading) return <StatusBarUpdating {...props} havePendingWrites={havePendingWrites} />;
  return havePendingWrites ? <StatusBarPendingSync {...props} /> : <StatusBarNewVersion {...props} />;
}
