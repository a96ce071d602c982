import { useState } from 'react';
import { View as PlatformView, StyleSheet } from 'react-native';
import handle from '../../../common/assets/images/menu/drag-handle.png';
import { isWeb } from '../../core/env';
import type { SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { keepFocus } from '../../ui/keepFocus';
import { Image, Radio, useTheme } from '../../ui/kit';
import type { Sorting } from './useSorting';

interface DragHandleProps {
  item: SheetTemplateItem;
  isActive: boolean;
  sorting: Sorting;
}

const STEPS: Partial<Record<string, 1 | -1>> = { ArrowUp: -1, ArrowDown: 1 };
const ACTIONS = [{ name: 'decrement' }, { name: 'increment' }];

/**
 * Phones: held for a moment, it takes the row along. Browsers: a radio button, which can also be ticked; then the arrow
 * keys move the row, and Escape puts it back.
 */
export function DragHandle({ item, isActive, sorting }: DragHandleProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const { pickUp, putDown, putBack, step } = sorting;
  const [panHandlers] = useState(() => sorting.createDrag(item.id));
  const label = t('client:sheetTemplate.sort.move', { name: item.label });
  const image = (
    <Image source={handle} size={24} tintColor={isActive ? theme.textPrimaryColor : theme.fieldEdge} />
  );
  if (!isWeb) {
    return (
      <PlatformView
        {...panHandlers}
        accessible
        role="slider"
        aria-label={label}
        accessibilityActions={ACTIONS}
        onAccessibilityAction={({ nativeEvent }) =>
          sorting.moveBy(item.id, nativeEvent.actionName === 'increment' ? 1 : -1)
        }
        style={layout.handle}
      >
        {image}
      </PlatformView>
    );
  }
  const keys: object = {
    onKeyDown: (event: { key: string; preventDefault: () => void }) => {
      const by = STEPS[event.key];
      if (!isActive || !(by || event.key === 'Escape')) return;
      event.preventDefault();
      if (by) step(by);
      else putBack();
    },
  };
  return (
    <PlatformView {...panHandlers} {...keys} style={[layout.handle, layout.web]}>
      {isActive && (
        // The row is put down when its radio button loses the focus.
        <PlatformView {...keepFocus} style={layout.besideRadio}>
          {image}
        </PlatformView>
      )}
      <Radio
        checked={isActive}
        accessibilityLabel={label}
        onChange={isPicked => (isPicked ? pickUp(item.id) : putDown())}
        onBlur={() => isActive && putDown()}
      />
    </PlatformView>
  );
}

// Else a finger would scroll the page, and a mouse would select the texts beside, and drag them the next time.
const WEB_HANDLE: object = { touchAction: 'none', userSelect: 'none', cursor: 'pointer' };

const layout = StyleSheet.create({
  handle: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  web: WEB_HANDLE,
  besideRadio: { position: 'absolute', left: -16, top: 10 },
});
