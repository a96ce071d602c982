import { createPortal } from 'react-dom';
import { View, type ViewStyle } from 'react-native';
import type { ToastLayerComponent } from './ToastLayer';

// Above the platform's modals, which have 9999.
const layer = { position: 'fixed', inset: 0, zIndex: 10_000 } as unknown as ViewStyle;

/** F6 leads to its buttons. */
const PASSING: object = { dataSet: { passing: '' } };

/** Always in the page: a screen reader announces only what appears in a region that it already knows. */
export const ToastLayer: ToastLayerComponent = ({ children }) =>
  createPortal(
    <View aria-live="polite" {...PASSING} pointerEvents="box-none" style={layer}>
      {children}
    </View>,
    document.body,
  );
