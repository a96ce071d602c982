import { memo, type ReactNode } from 'react';
import { useIsLargeScreen } from '../kit/largeScreen';
import type { Placement } from '../kit/placement';
import { type KitViewProps, View } from '../kit/View';
import { OptionsModal, type OptionsModalProps } from './OptionsModal';
import { OptionsPopover } from './OptionsPopover';

export interface MoreOptionsProps
  extends OptionsModalProps,
    Omit<KitViewProps, 'children' | 'accessibilityLabel'> {
  popoverPlacement?: Placement;
  /** What opens the menu; the popover hangs from it. */
  children?: ReactNode;
}

/** What can be done with the thing that it stands at: a popover in wide windows, else a sheet from below with a header. */
export const MoreOptions = memo(function MoreOptions({
  accessibilityLabel,
  HeaderComponent,
  visible,
  onDismiss,
  options,
  getOptions,
  popoverPlacement,
  warning,
  isLarge: isLargeMenu,
  children,
  ...rest
}: MoreOptionsProps) {
  const isLarge = useIsLargeScreen();
  const menu = { accessibilityLabel, options, getOptions, visible, onDismiss, warning, isLarge: isLargeMenu };
  return (
    <View {...rest}>
      {isLarge ? (
        <OptionsPopover {...menu} anchor={() => <>{children}</>} placement={popoverPlacement} />
      ) : (
        <>
          {children}
          <OptionsModal {...menu} HeaderComponent={HeaderComponent} />
        </>
      )}
    </View>
  );
});
MoreOptions.displayName = 'MoreOptions';
