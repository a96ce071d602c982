import { memo } from 'react';
import { ModalFrame, type ModalFrameProps } from './ModalFrame';
import { usePresence } from './usePresence';

export interface RawModalProps extends Omit<ModalFrameProps, 'shows' | 'presence'> {
  /** The modal shows while either of the two is true. */
  isVisible?: boolean;
  visible?: boolean;
}

/** What every modal is built on: it takes part in the queue, whoever opened it. */
export const RawModal = memo(function RawModal({ isVisible, visible, ...rest }: RawModalProps) {
  const shows = !!(isVisible || visible);
  const presence = usePresence(shows);
  return presence.isMounted ? <ModalFrame {...rest} shows={shows} presence={presence} /> : null;
});
RawModal.displayName = 'RawModal';
