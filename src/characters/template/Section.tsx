/*
 * Draws one group from getSections as a card: the section's header if there is one, then a row for
 * each field with a line between rows. A group knows only its own fields, so the places in the
 * whole template that the callbacks need are worked out here from the group's order. Without
 * actions, the card shows no buttons and its rows can't be pressed.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Button, HR, Text, useTheme, View } from '../../ui/kit';
import type { SectionGroup } from './items';
import { SheetItem } from './SheetItem';

export interface SectionActions {
  /**
   * Gets the place of the header itself; size counts the fields below it, without the header.
   */
  onEditSection: (order: number, size: number) => void;
  /**
   * Gets the field's place in the whole list, not its place within the section.
   */
  onEditProperty: (order: number) => void;
  /**
   * Gets the place at which the new field is to be inserted, which is right behind the section's
   * last field.
   */
  onAddProperty: (order: number, sectionName: string) => void;
}

/**
 * The group's parts are spread into the props. Its section is absent for fields that stand before
 * the first header, and then no header is drawn.
 */
interface SectionProps extends SectionGroup {
  /** Absent where nothing can be changed. */
  actions?: SectionActions;
}

/** A section's header and its fields on one surface. */
export const Section = memo(function Section({ section, items, order, actions }: SectionProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  // The header takes up a place of its own. A section at order 3 has its first field at 4, while a
  // group without a header starts at its own order.
  const first = section ? order + 1 : order;
  // With a header at 3 and two fields at 4 and 5, the new field goes to 6. In an empty section it
  // goes right behind the header.
  const add = () => actions?.onAddProperty(first + items.length, section?.label ?? '');
  return (
    <View level="1" style={layout.card}>
      {!!section && (
        <View row align="center" style={layout.head}>
          <View flex>
            <Text category="h5" accessibilityRole="header" style={layout.title}>
              {section.label}
            </Text>
            {!!section.description && (
              <Text category="c1" appearance="hint" numberOfLines={1}>
                {section.description}
              </Text>
            )}
          </View>
          {!!actions && (
            <>
              <Button
                size="small"
                appearance="ghost"
                icon="plus-circle-outline"
                accessibilityLabel={`${t('client:sheetTemplate.addProperty')}, ${section.label}`}
                onPress={add}
              />
              <Button
                size="small"
                appearance="ghost"
                icon="edit-2-outline"
                accessibilityLabel={`${t('client:sheetTemplate.edit.editSection')}, ${section.label}`}
                onPress={() => actions.onEditSection(order, items.length)}
              />
            </>
          )}
        </View>
      )}
      {items.map((item, i) => (
        <View key={item.id}>
          {i > 0 && (
            <HR
              marginVertical={0}
              marginHorizontal={0}
              color={theme.colorBasicTransparent200}
              style={{ marginLeft: 60, marginRight: 15 }}
            />
          )}
          <SheetItem item={item} order={first + i} onEdit={actions?.onEditProperty} />
        </View>
      ))}
      {!!actions && !items.length && (
        <Button
          size="small"
          appearance="outline"
          icon="plus-circle-outline"
          style={layout.first}
          onPress={add}
        >
          {t('client:sheetTemplate.addProperty')}
        </Button>
      )}
    </View>
  );
});

const layout = StyleSheet.create({
  card: { borderRadius: 12, paddingBottom: 6 },
  head: { paddingLeft: 15, paddingRight: 8, paddingTop: 8, paddingBottom: 4 },
  title: { letterSpacing: 0.4 },
  first: { alignSelf: 'flex-start', marginLeft: 15, marginBottom: 8 },
});
