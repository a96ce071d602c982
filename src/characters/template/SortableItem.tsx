/*
 * Draws one row of the sorting list, for a section header or a field, with its drag handle at the
 * right. The row holds no state: the list tells it whether it is being moved and how far it is
 * shifted, and the handle passes the user's moves to the sorting functions.
 */
import { Animated, StyleSheet } from 'react-native';
import type { SheetTemplateItem } from '../../core/records';
import { ListItem, Text, useTheme, View } from '../../ui/kit';
import { DragHandle } from './DragHandle';
import { isSection } from './items';
import { SheetItemType } from './SheetItemType';
import { ROW_HEIGHT, type Sorting } from './useSorting';

interface SortableItemProps {
  item: SheetTemplateItem;
  isActive: boolean;
  /**
   * Vertical offset from the row's own place. An animated value can move the row without rendering
   * it again.
   */
  shift: number | Animated.Value;
  sorting: Sorting;
}

export function SortableItem({ item, isActive, shift, sorting }: SortableItemProps) {
  const theme = useTheme();
  const isHead = isSection(item);
  return (
    <Animated.View style={[{ transform: [{ translateY: shift }] }, isActive && layout.above]}>
      <View
        level={isHead ? '2' : '1'}
        style={[
          layout.row,
          { borderColor: isActive ? theme.textPrimaryColor : 'transparent' },
          isActive && layout.dragged,
        ]}
      >
        <ListItem
          left={<SheetItemType type={item.type} />}
          title={
            <Text category={isHead ? 'h6' : 's1'} numberOfLines={1} style={isHead && layout.title}>
              {item.label}
            </Text>
          }
          right={<DragHandle item={item} isActive={isActive} sorting={sorting} />}
          touchContainerStyle={layout.content}
        />
      </View>
    </Animated.View>
  );
}

/**
 * The height is fixed to the constant shared with useSorting, however long the label. The border
 * is 2 wide at rest too, only transparent, so the content doesn't jump when a row is picked up,
 * and zIndex lifts that row over its neighbours.
 */
const layout = StyleSheet.create({
  above: { zIndex: 1 },
  row: { height: ROW_HEIGHT, borderWidth: 2, justifyContent: 'center' },
  dragged: { borderRadius: 10, boxShadow: '0 6px 18px rgba(0, 0, 0, 0.2)' },
  content: { paddingVertical: 0, paddingLeft: 9, paddingRight: 0 },
  title: { letterSpacing: 0.4 },
});
