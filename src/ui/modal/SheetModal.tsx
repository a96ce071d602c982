import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SHEET_WIDTH } from '../../core/layout';
import { ANIMATIONS } from './animations';
import { RawModal } from './RawModal';

interface Props {
  accessibilityLabel: string;
  visible?: boolean;
  onDismiss: () => void;
  children: ReactNode;
}

/** Rises from the lower edge, and goes when it is pulled down. */
export const SheetModal = ({ accessibilityLabel, visible, onDismiss, children }: Props) => (
  <RawModal
    accessibilityLabel={accessibilityLabel}
    visible={visible}
    animation={ANIMATIONS.SLIDE_UP}
    onDismiss={onDismiss}
    swipeDirection="down"
    onSwipeComplete={onDismiss}
    propagateSwipe
    style={layout.place}
  >
    {children}
  </RawModal>
);

const layout = StyleSheet.create({
  place: {
    margin: 0,
    marginTop: 40,
    justifyContent: 'flex-end',
    alignSelf: 'center',
    width: '100%',
    maxWidth: SHEET_WIDTH,
  },
});
