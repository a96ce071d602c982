/*
 * Shows the whole template in a scroll view, either as section cards or, in sort mode, as one flat
 * sortable list. It keeps only the mode and the scroll position; the items come from the caller,
 * and changes go back through the actions. Without actions there is no switch, no sorting and no
 * button for adding a section.
 */
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import type { SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { Form, ScrollView, View } from '../../ui/kit';
import { getReadingStop } from '../../ui/kit/keys';
import { AddSection } from './AddSection';
import { getSections } from './items';
import { Section, type SectionActions } from './Section';
import { SortableList } from './SortableList';
import type { Scroller } from './useSorting';

interface TemplateListProps {
  items: readonly SheetTemplateItem[];
  /** Absent where nothing can be changed. */
  actions?: SectionActions & {
    onAddSection: () => void;
    onSorted: (items: SheetTemplateItem[]) => void;
  };
}

/** The sections with their fields, or all of them in one list to be put in order. */
export function TemplateList({ items, actions }: TemplateListProps) {
  const { t } = useTranslation();
  // The switch appears from two items on, but stays while this is true, so that sort mode can be
  // left even if the list has shrunk to one item.
  const [isSortMode, setSortMode] = useState(false);
  // A ref and not state, because scrolling writes to it constantly and must not render the list
  // each time. The sorting list gets the same object and so finds the current values in it.
  const scroller = useRef<Scroller>({ view: null, offset: 0 });
  const changeMode = (isOn: boolean) => {
    setSortMode(isOn);
    // Logged once on leaving sort mode, not for each move.
    if (!isOn) logEvent('SHEET_TEMPLATE_SORTED');
  };
  return (
    <ScrollView
      flex
      ref={view => {
        // React passes null when the view goes away, and also between renders, as this function is
        // a new one each time.
        scroller.current.view = view;
      }}
      {...(!actions && getReadingStop(t('client:sheetTemplate.title')))}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => {
        scroller.current.offset = nativeEvent.contentOffset.y;
      }}
      contentContainerStyle={layout.content}
    >
      {!!actions && (isSortMode || items.length > 1) && (
        <View level="1" style={layout.sort}>
          <Form.Switch
            value={isSortMode}
            onChange={changeMode}
            label={t('client:sheetTemplate.sort.label')}
            subtitle={t('client:sheetTemplate.sort.subtitle')}
          />
        </View>
      )}
      {actions && isSortMode ? (
        <SortableList items={items} onSorted={actions.onSorted} scroller={scroller} />
      ) : (
        getSections(items).map(group => (
          <Section key={group.section?.id ?? 'none'} {...group} actions={actions} />
        ))
      )}
      {!!actions && !isSortMode && <AddSection onPress={actions.onAddSection} />}
    </ScrollView>
  );
}

const layout = StyleSheet.create({
  content: { padding: 12, gap: 12 },
  sort: { borderRadius: 12, paddingHorizontal: 15, paddingVertical: 4 },
});
