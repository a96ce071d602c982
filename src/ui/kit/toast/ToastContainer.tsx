import { useContext, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useIsConnected } from '../../../core/connectivity';
import { MODAL_TOP } from '../../../core/layout';
import { ToastCard } from './ToastCard';
import { ToastLayer } from './ToastLayer';
import { toasts } from './toasts';

const GAP = 8;
/** A pinned message stays readable. */
const BELOW = 16;
/** Of a header: who wants to go back or open the menu must not wait for a toast. */
const HEADER = 64;
/** It tells of a lost connection, and pushes all that lies below it down. */
const OFFLINE_BAR = 30;

/**
 * Draws the toasts above the current screen, at its upper end: a chat has its newest messages at the lower one. The
 * start-up tree mounts one, outside everything that comes and goes.
 */
export function ToastContainer() {
  const shown = useSyncExternalStore(toasts.subscribe, toasts.getShown, toasts.getShown);
  const insets = useContext(SafeAreaInsetsContext);
  const isTop = useIsTopContainer();
  const above = HEADER + (useIsConnected() ? 0 : OFFLINE_BAR);
  // The header of a sheet begins lower than that of a screen.
  const top = Math.max(shown.at(-1)?.position ?? insets?.top ?? 0, MODAL_TOP) + above;
  return (
    <ToastLayer>
      <View pointerEvents="box-none" style={[layout.stack, { top: top + BELOW }]}>
        {isTop && shown.map(toast => <ToastCard key={toast.id} toast={toast} />)}
      </View>
    </ToastLayer>
  );
}

const containers: Array<() => void> = [];
const redrawAll = () => {
  for (const redraw of containers) redraw();
};

const createPlace = () => {
  let own: (() => void) | undefined;
  return {
    enter: (redraw: () => void) => {
      own = redraw;
      containers.push(redraw);
      redrawAll();
      return () => {
        containers.splice(containers.indexOf(redraw), 1);
        redrawAll();
      };
    },
    isTop: () => own !== undefined && containers.at(-1) === own,
  };
};

/** On a phone each modal brings a container of its own, and the one that lies on top draws. */
const useIsTopContainer = () => {
  const [place] = useState(createPlace);
  return useSyncExternalStore(place.enter, place.isTop, place.isTop);
};

const layout = StyleSheet.create({
  stack: { position: 'absolute', left: 12, right: 12, alignItems: 'center', gap: GAP },
});
