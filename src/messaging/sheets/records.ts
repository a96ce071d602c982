export type {
  Inventory,
  InventoryItem,
  Sheet,
  SheetEntry,
  SheetTemplateItem,
} from '../../core/records';
