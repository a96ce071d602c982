export type {
  Character,
  Inventory,
  InventoryItem,
  Sheet,
  SheetEntry,
  SheetTemplateItem,
} from '../../core/records';
