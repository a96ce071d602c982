/*
 * Shows a field of the template as a list row, with a tile for its type, its label and its default
 * value. A number stands large at the right edge, while other values are left to
 * SheetItemAttributes, below the label.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { SheetTemplateItem } from '../../core/records';
import { writeNumber } from '../../i18n/numbers';
import { ListItem, Text } from '../../ui/kit';
import { useValueColor } from '../sheet/attributes';
import { SheetItemAttributes } from './SheetItemAttributes';
import { SheetItemType } from './SheetItemType';

interface SheetItemProps {
  item: SheetTemplateItem;
  /** Its place in the whole list. */
  order: number;
  /**
   * Called with the order given above. When absent, the row has no arrow and doesn't react to a
   * press.
   */
  onEdit?: (order: number) => void;
}

/** One field of the template. */
export const SheetItem = memo(function SheetItem({ item, order, onEdit }: SheetItemProps) {
  // Also switches off the value in SheetItemAttributes, so that a number isn't shown twice.
  const isNumber = item.type === CHARACTER_SHEET_FIELD_TYPES.NUMBER;
  // Undefined for a field without a default. The test below is against null, so a default of 0 is
  // still shown.
  const value = item.defaultValue?.value;
  const color = useValueColor(value);
  return (
    <ListItem
      left={<SheetItemType type={item.type} />}
      title={item.label}
      description={<SheetItemAttributes item={item} displayDefaultValue={!isNumber} />}
      right={
        isNumber && value != null ? (
          <Text category="h4" appearance="hint" color={color} style={layout.figures}>
            {writeNumber(value)}
          </Text>
        ) : undefined
      }
      rightArrow={!!onEdit}
      rightContainerStyle={layout.end}
      onPress={onEdit && (() => onEdit(order))}
      touchContainerStyle={layout.row}
    />
  );
});

const layout = StyleSheet.create({
  row: { minHeight: 52, justifyContent: 'center', paddingHorizontal: 10, paddingVertical: 6 },
  end: { gap: 8 },
  figures: { fontVariant: ['tabular-nums'] },
});
