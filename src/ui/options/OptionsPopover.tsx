/*
 * Shows a menu in a popover that hangs from its anchor. The options come from useOptions, and
 * onDismiss serves both a press on the backdrop and a pressed entry. The warning stands below the
 * menu in a view of its own.
 */
import { type ReactElement, useId } from 'react';
import { DRAWER_WIDTH } from '../../core/layout';
import { Popover } from '../kit/Popover';
import type { Placement } from '../kit/placement';
import { View } from '../kit/View';
import { Options, OptionsWarning } from './Options';
import { type OptionsSource, useOptions } from './useOptions';

interface OptionsPopoverProps extends OptionsSource {
  accessibilityLabel: string;
  anchor: () => ReactElement;
  onDismiss: () => void;
  placement?: Placement;
  warning?: string;
  isLarge?: boolean;
}

const WIDTH = DRAWER_WIDTH - 33;

export function OptionsPopover({
  accessibilityLabel,
  anchor,
  onDismiss,
  placement = 'bottom end',
  warning,
  isLarge,
  ...source
}: OptionsPopoverProps) {
  const options = useOptions(source);
  // Given to the menu only when there is a warning; otherwise aria-describedby would name an
  // element that is not drawn.
  const warningId = useId();
  return (
    <Popover
      accessibilityLabel={accessibilityLabel}
      anchor={anchor}
      visible={source.visible}
      onBackdropPress={onDismiss}
      placement={placement}
      style={{ width: WIDTH }}
    >
      <Options {...{ options, onDismiss, isLarge }} describedBy={warning && warningId} />
      {!!warning && (
        <View level="2" pt={6}>
          <OptionsWarning id={warningId}>{warning}</OptionsWarning>
        </View>
      )}
    </Popover>
  );
}
