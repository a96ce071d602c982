export type {
  Inventory,
  Sheet,
  SheetEntry,
  SheetTemplateItem,
} from '../../core/records';
