/*
 * Lists a character's inventory, sorted by name, as one page of the character screen. The
 * inventory is a map from id to item, turned into pairs so that a row keeps its id for the list
 * key and for navigation. The permission to edit decides whether the add button is there, whether
 * rows can be pressed and which text an empty list shows. Adding and editing open the same screen,
 * told apart by whether an itemId is passed.
 */
import sortBy from 'lodash/sortBy';
import { memo, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import addItem from '../../../common/assets/images/menu/add-item.png';
import { useNavigation } from '../../core/navigation';
import type { Character, InventoryItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { Button, CompactEmptyView, ListItem, RowWalk, Text, View } from '../../ui/kit';
import { walkedRow } from '../../ui/kit/walkRows';
import { ModifierBadge } from '../ModifierBadge';
import { AnimatedFlatList, type StickyPageProps } from '../screen/stickyPages';
import { RowRule, surface } from '../surface';
import { useTellReturned } from './returnedItems';

interface CharacterIds {
  campaignId: string;
  characterId: string;
}

/**
 * Passes no itemId, which is how the item screen knows that it is to create one.
 */
function AddItemButton(ids: CharacterIds) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <Button
      size="small"
      status="info"
      appearance="outline"
      iconImage={addItem}
      onPress={() => navigation.navigate('CHARACTER_INVENTORY_ITEM', ids)}
      style={layout.add}
    >
      {t('client:characterInventory.addItem')}
    </Button>
  );
}

/**
 * Lets 0 count as filled, which plain truthiness would drop: a modifier of 0 is shown, while '',
 * null and undefined are not.
 */
const isFilled = (value: unknown) => typeof value === 'number' || !!value;

function ItemDescription({ item, characterColor }: { item: InventoryItem; characterColor: unknown }) {
  return (
    <View row align="center" style={layout.details}>
      {isFilled(item.value) && (
        <Text category="c1" appearance="hint" style={layout.value}>
          {item.value}
        </Text>
      )}
      {isFilled(item.modifier) && (
        <ModifierBadge value={item.modifier} characterColor={characterColor} style={layout.badge} />
      )}
    </View>
  );
}

interface ItemProps extends CharacterIds {
  /** Its place in the character's inventory. */
  itemId: string;
  item: InventoryItem;
  characterColor: unknown;
  canEdit: boolean;
}

/**
 * The ids arrive as separate strings, so the shallow comparison of memo holds although the parent
 * builds a new ids object at each drawing. The item is compared by reference: one changed in place
 * would not be drawn again.
 */
const Item = memo(function Item({ itemId, item, characterColor, canEdit, ...ids }: ItemProps) {
  const navigation = useNavigation();
  const edit = () => navigation.navigate('CHARACTER_INVENTORY_ITEM', { ...ids, itemId });
  return (
    <ListItem
      title={item.name}
      description={
        (isFilled(item.value) || isFilled(item.modifier)) && (
          <ItemDescription item={item} characterColor={characterColor} />
        )
      }
      right={
        <Text category="h4" textAlign="right" style={layout.quantity}>
          {writeNumber(item.quantity) || 0}
        </Text>
      }
      rightArrow={canEdit}
      rightContainerStyle={layout.end}
      onPress={canEdit ? edit : undefined}
      touchContainerStyle={layout.row}
    />
  );
});
Item.displayName = 'Item';

/**
 * The page props are spread first into the list, so the data, header and rows set here win over
 * props of the same name.
 */
interface Props {
  character: Character;
  campaignId: string;
  page: StickyPageProps;
}

/** What a character carries, by name. */
export const CharacterInventory = memo(function CharacterInventory({ character, campaignId, page }: Props) {
  const { t } = useTranslation();
  const { key: characterId, color, inventory } = character;
  const ids = { campaignId, characterId };
  useTellReturned(character);
  // One flag for the add button, the arrow and press of the rows, and the empty text, so that
  // these agree.
  const canEdit = useCampaignPermissions(campaignId, characterId)[ACTIONS.CHARACTER.EDIT];
  // The comparison goes by character code, so "Zinc" comes before "apple". Items of equal name
  // keep the order of the map, and a missing inventory becomes an empty list. The memo keeps the
  // array until the inventory itself is replaced.
  const items = useMemo(() => sortBy(Object.entries(inventory ?? {}), ([, { name }]) => name), [inventory]);
  // Rows read canEdit and the color from outside the data, hence extraData. The card is put
  // together from parts: the header rounds off its top, and the last row or the empty view its
  // bottom. Rules stand between rows, so the first row has none above it.
  return (
    <RowWalk isForm name={t('client:titles.inventory')}>
      <AnimatedFlatList
        {...page}
        data={items}
        extraData={[canEdit, color]}
        keyExtractor={([itemId]) => itemId}
        ListHeaderComponent={
          <View {...walkedRow} level="1" style={[surface.top, layout.head]}>
            {canEdit && <AddItemButton {...ids} />}
          </View>
        }
        renderItem={({ item: [itemId, item], index }) => (
          <View {...walkedRow} level="1" style={index === items.length - 1 && surface.bottom}>
            {index > 0 && <RowRule />}
            <Item {...ids} itemId={itemId} item={item} characterColor={color} canEdit={canEdit} />
          </View>
        )}
        ListEmptyComponent={
          <View level="1" style={surface.bottom}>
            <CompactEmptyView
              icon="cube-outline"
              text={t(`client:characterInventory.${canEdit ? 'empty' : 'emptyToRead'}`)}
            />
          </View>
        }
      />
    </RowWalk>
  );
});
CharacterInventory.displayName = 'CharacterInventory';

/**
 * The head keeps a minimum height for readers who get no add button. Tabular figures and a minimum
 * width line up the quantities of neighbouring rows.
 */
const layout = StyleSheet.create({
  head: { minHeight: 12 },
  add: { alignSelf: 'flex-start', marginHorizontal: 15, marginTop: 16, marginBottom: 6 },
  end: { gap: 8 },
  row: { paddingHorizontal: 10, paddingVertical: 8, minHeight: 52, justifyContent: 'center' },
  details: { gap: 8, marginTop: 2 },
  value: { flexShrink: 1 },
  badge: { minWidth: 30, height: 20 },
  quantity: { minWidth: 40, fontVariant: ['tabular-nums'] },
});
