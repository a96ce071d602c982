import { useEffect } from 'react';
import { Modal, type ModalProps } from 'react-native';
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

/** What everything that lies above the whole app is drawn in: it has the focus and the back button. */
export function Layer({ isOpen = true, onClose, onEscape = onClose, ...rest }: LayerProps) {
  const close = useLatest(onClose);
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
    />
  );
}
