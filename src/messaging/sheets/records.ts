export type {
  Character,
  Inventory,
  InventoryItem,
  Sheet,
  SheetEntry,
  SheetTemplate,
  SheetTemplateItem,
} from '../../core/records';
