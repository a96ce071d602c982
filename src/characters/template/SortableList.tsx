/*
 * Connects the template's items with useSorting and draws them as one flat column. The hook says
 * which row is active and how far each is shifted, and its remaining functions go to the rows as
 * one object for their handles.
 */
import type { RefObject } from 'react';
import type { SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import { View } from '../../ui/kit';
import { SortableItem } from './SortableItem';
import { type Scroller, useSorting } from './useSorting';

interface SortableListProps {
  items: readonly SheetTemplateItem[];
  onSorted: (items: SheetTemplateItem[]) => void;
  scroller: RefObject<Scroller>;
}

/** Sections and fields in one list, to be put in another order. */
export function SortableList({ items, onSorted, scroller }: SortableListProps) {
  const { t } = useTranslation();
  const { activeId, getShift, ...sorting } = useSorting({
    items,
    onSorted,
    // Announces each step. Places count from 0 but are spoken from 1, so place 0 of 5 items is
    // read as 1.
    onStep: ({ label }, place) =>
      say(t('client:sheetTemplate.sort.place', { name: label, place: place + 1, count: items.length })),
    scroller,
  });
  return (
    <View level="1" style={{ borderRadius: 12 }}>
      {items.map((item, place) => (
        <SortableItem
          key={item.id}
          item={item}
          isActive={item.id === activeId}
          shift={getShift(place)}
          sorting={sorting}
        />
      ))}
    </View>
  );
}
