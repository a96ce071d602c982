/*
 * Shows a line to press while tracked bundles are behind the server, and nothing otherwise. A
 * press puts the current comparison and the remote bundles into the store, raises the updater's
 * flag and switches the root route. The updater then works from that snapshot and not from the
 * live comparison.
 */
import { setShowingUpdater, setUpdaterData, store } from '../../core/store';
import { Text } from '../../ui/kit/Text';
import { TouchableOpacity } from '../../ui/kit/Touchable';
import type { KitViewProps } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { TEMPLATE_ROUTE_UPDATER } from '../navigation/linking';
import { showRootRoute } from '../navigation/remount';
import { StatusBarContainer } from '../startup/StatusBarContainer';
import { getBundleRemoteAll, useOutdatedBundles } from './bundles';

/** Offers the newer versions of tracked bundles; the updater takes the place of the whole app. */
export function StatusBarNewVersion(props: KitViewProps) {
  const theme = useTheme();
  const outdated = useOutdatedBundles();
  if (!outdated) return null;
  const openUpdater = () => {
    // The data must be in the store before the route changes, because Updater goes straight back
    // to the app when it finds no `outdatedBundles`.
    store.dispatch(setUpdaterData(outdated, getBundleRemoteAll() ?? {}));
    store.dispatch(setShowingUpdater(true));
    showRootRoute(TEMPLATE_ROUTE_UPDATER);
  };
  return (
    <StatusBarContainer {...props}>
      <TouchableOpacity activeOpacity={0.5} onPress={openUpdater}>
        <Text category="s2" color={theme.colorBasic100}>
          Atualização de dados disponível!
        </Text>
      </TouchableOpacity>
    </StatusBarContainer>
  );
}
