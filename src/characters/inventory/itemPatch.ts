import omit from 'lodash/omit';
import type { Character, Inventory, InventoryItem, SheetTemplate } from '../../core/records';
import { FieldValue } from '../../data/db/vocabulary';
import { getSheetPatch } from '../../messaging/sheets/changes';
import { settleSheet } from '../../messaging/sheets/recalculation';

interface Place {
  character: Character;
  template?: SheetTemplate;
  itemId: string;
  /** Without it, locked properties are the server's to recalculate. */
  canEditLocked: boolean;
}

/** What formulas that read the inventory make of it as it will be. */
const getFormulaPatch = ({ character, template, canEditLocked }: Place, inventory: Inventory) => {
  const lockedIds = (!canEditLocked && template?.lockedIds) || [];
  // A roll that may not be written is one that nobody else would see.
  const sheet = settleSheet(template?.sheetTemplate ?? [], character.sheet ?? {}, inventory, id =>
    lockedIds.includes(id),
  );
  return getSheetPatch(character.sheet, sheet, [], lockedIds);
};

/** All that the save of one thing changes on its character, in one update. */
export const getItemPatch = (place: Place, item: InventoryItem) => {
  const { character, itemId } = place;
  const stored = character.inventory ?? {};
  const inventory = { ...stored, [itemId]: { ...item, id: itemId } };
  const order = () => {
    if (!character.inventoryOrder) return { inventoryOrder: Object.keys(inventory) };
    return stored[itemId] ? undefined : { inventoryOrder: FieldValue.arrayUnion(itemId) };
  };
  return { [`inventory.${itemId}`]: inventory[itemId], ...getFormulaPatch(place, inventory), ...order() };
};

export const getItemRemoval = (place: Place) => ({
  [`inventory.${place.itemId}`]: FieldValue.delete(),
  ...getFormulaPatch(place, omit(place.character.inventory, place.itemId)),
  ...(place.character.inventoryOrder && { inventoryOrder: FieldValue.arrayRemove(place.itemId) }),
});
