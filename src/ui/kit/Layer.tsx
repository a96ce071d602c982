import { HeaderHeightContext } from '@react-navigation/elements';
import { createContext, useContext, useEffect } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { isWeb } from '../../core/env';
import { layers } from '../../platform/layers';
import { useLatest } from '../form/fieldHooks';

type OwnByLayer = 'transparent' | 'animationType' | 'onRequestClose';

export interface LayerProps extends Omit<ModalProps, OwnByLayer> {
  /** false while it is on its way out. */
  isOpen?: boolean;
  /** The system's back button, or Escape. */
  onClose?: () => void;
  /** Where the back button must not answer for the user, Escape still may. */
  onEscape?: () => void;
}

/** Those of the window itself, for screens that stand below something and were given less. */
export const WindowInsets = createContext<EdgeInsets | null>(null);
export const useWindowInsets = () => {
  const insets = useContext(SafeAreaInsetsContext);
  return useContext(WindowInsets) ?? insets;
};

/** What everything that lies above the whole app is drawn in: it has the focus and the back button. */
export function Layer({ isOpen = true, onClose, onEscape = onClose, children, ...rest }: LayerProps) {
  const close = useLatest(onClose);
  const insets = useWindowInsets();
  useEffect(() => (isOpen ? layers.cover(() => close.current?.()) : undefined), [isOpen, close]);
  return (
    <Modal
      // As the phone is held. Without this iOS turns its whole picture upright.
      supportedOrientations={['portrait', 'portrait-upside-down', 'landscape']}
      statusBarTranslucent
      navigationBarTranslucent
      {...rest}
      transparent
      animationType="none"
      // Browsers ask for it at Escape alone.
      onRequestClose={isWeb ? onEscape : onClose}
    >
      {/* The header and the bars of the screen that it was opened from lie below it. */}
      <SafeAreaInsetsContext.Provider value={insets}>
        <HeaderHeightContext.Provider value={0}>{children}</HeaderHeightContext.Provider>
      </SafeAreaInsetsContext.Provider>
    </Modal>
  );
}
