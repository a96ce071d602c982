import type { SheetFieldType } from '../constants';
import type { CampaignCharacter } from './campaigns';
import type { Stored } from './stored';

/** A character's value of one property; `default` while it follows the template. */
export type SheetEntry = {
  value?: string | number | null;
  modifier?: string | number | null;
  formula?: string | null;
  modFormula?: string | null;
  default?: boolean;
};

/** By the id of the template item. */
export type Sheet = Record<string, SheetEntry | null | undefined>;

export type SheetTemplateItem = {
  id: string;
  type: SheetFieldType;
  label: string;
  /** Absent: the label in kebab case. */
  ref?: string;
  description?: string;
  haveModifier?: boolean;
  /** Players see it and can't edit it. */
  locked?: boolean;
  /** From all but the game masters and the character's players. */
  hidden?: boolean;
  defaultValue?: Omit<SheetEntry, 'default'> | null;
};

export type SheetTemplate = Stored & {
  sheetTemplate?: SheetTemplateItem[];
  /** The ids of the locked items: the access rules can read a list, but not walk through the items. */
  lockedIds?: string[];
};

export type InventoryItem = {
  id?: string;
  name: string;
  value?: string | number | null;
  modifier?: string | number | null;
  quantity?: number | string | null;
  description?: string | null;
};

/** By the id of the item. */
export type Inventory = Record<string, InventoryItem>;

export type Character = Stored &
  CampaignCharacter & {
    sheet?: Sheet;
    inventory?: Inventory;
    inventoryOrder?: string[];
    /** Who wrote last. */
    _changeUserId?: string;
  };

/** One side of a change: only what changed, in the form of the character. */
export type CharacterSide = Omit<Partial<Character>, 'inventory'> & {
  inventory?: Record<string, Partial<InventoryItem> & { created?: boolean; removed?: boolean }>;
};

/** An entry of a character's change log, written by the server. */
export type CharacterChange = Stored & {
  /** None where the server changed the sheet itself. */
  userId?: string;
  /** Names of fields, and the ids of sheet entries and inventory items. */
  changedFields?: string[];
  old?: CharacterSide;
  /** Its `_savedAt` is the time of the change. */
  new?: CharacterSide;
  /** The template's items of the changed sheet entries, as they were. */
  sheetTemplateMap?: Record<string, SheetTemplateItem>;
};
