import type { SheetFieldType } from '../../core/constants';

/** A character's value of one property; `default` while it follows the template. */
export interface SheetEntry {
  value?: string | number | null;
  modifier?: string | number | null;
  formula?: string | null;
  modFormula?: string | null;
  default?: boolean;
}

/** By the id of the template item. */
export type Sheet = Record<string, SheetEntry | null | undefined>;

export interface SheetTemplateItem {
  id: string;
  type: SheetFieldType;
  label: string;
  ref?: string;
  description?: string;
  haveModifier?: boolean;
  locked?: boolean;
  hidden?: boolean;
  defaultValue?: Omit<SheetEntry, 'default'> | null;
}

export interface InventoryItem {
  id?: string;
  name: string;
  value?: string | number | null;
  modifier?: string | number | null;
  quantity?: number | string | null;
  description?: string | null;
}

export type Inventory = Record<string, InventoryItem>;
