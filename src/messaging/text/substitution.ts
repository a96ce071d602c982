import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { Inventory, Sheet, SheetTemplateItem } from '../sheets/records';
import { ATTRIBUTES_REGEX, MACRO_CHAR, MACROS_REGEX } from './markers';
import { kebabCase } from './words';

/** Values may hold further commands; this deep they are followed. */
const PASSES = 5;
/** A macro that calls itself many times would else fill the memory of whoever uses it. */
export const MAX_EXPANDED_LENGTH = 16_384;

type Replacement = string | number | null | undefined;

/** Replaces each command that has a value, until nothing changes, the passes end or the text is full. */
const substitute = (text: string, commands: RegExp, getValue: (command: string) => Replacement) => {
  let current = text;
  for (let pass = 0; pass < PASSES; pass++) {
    let length = current.length;
    const next = current.replace(commands, command => {
      const value = getValue(command) ?? command;
      const written = String(value);
      const growth = written.length - command.length;
      if (growth > 0 && length + growth > MAX_EXPANDED_LENGTH) return command;
      length += growth;
      return written;
    });
    if (next === current) break;
    current = next;
  }
  return current;
};

interface WithMacros {
  macros?: Record<string, { name?: string; value?: string | null }> | null;
}

/** Replaces macro commands by their values; the user's own macros win over the campaign's of the same name. */
export const processMacros = <Text extends string | null | undefined>(
  text: Text,
  campaign?: WithMacros | null,
  userCampaign?: WithMacros | null,
) => {
  if (!text || (!campaign?.macros && !userCampaign?.macros)) return text;
  const macros = new Map<string, Replacement>();
  for (const record of [campaign, userCampaign]) {
    for (const macro of Object.values(record?.macros ?? {})) {
      macros.set(MACRO_CHAR + kebabCase(macro.name) + MACRO_CHAR, macro.value);
    }
  }
  return substitute(text, MACROS_REGEX, command => macros.get(command));
};

/** What each reference stands for on a given sheet. Made once where many texts refer to the same template. */
export type References = ReadonlyMap<string, (sheet: Sheet) => Replacement>;

export const getReferenceName = ({ ref, label }: SheetTemplateItem) => ref || kebabCase(label);

export const getReferences = (
  items: readonly SheetTemplateItem[],
  inventory?: Inventory | null,
): References => {
  const references = new Map<string, (sheet: Sheet) => Replacement>();
  for (const item of items) {
    const { id, type, haveModifier } = item;
    if (type === CHARACTER_SHEET_FIELD_TYPES.SECTION) continue;
    const name = getReferenceName(item);
    const getEntry = (sheet: Sheet) => (Object.hasOwn(sheet, id) ? sheet[id] : undefined);
    references.set(`:${name}:`, sheet => getEntry(sheet)?.value ?? 0);
    if (haveModifier) references.set(`:${name}-mod:`, sheet => getEntry(sheet)?.modifier ?? 0);
  }
  for (const item of Object.values(inventory ?? {})) {
    const name = kebabCase(item.name);
    references.set(`:inv-${name}-val:`, () => item.value ?? '');
    references.set(`:inv-${name}-mod:`, () => item.modifier ?? '');
    references.set(`:inv-${name}-qty:`, () => item.quantity ?? 0);
  }
  return references;
};

export const replaceReferences = (text: string, references: References, sheet: Sheet) =>
  substitute(text, ATTRIBUTES_REGEX, command => references.get(command)?.(sheet));

/** Replaces references to sheet properties and inventory items by their values. */
export const processAttributes = <Text extends string | null | undefined>(
  text: Text,
  items?: readonly SheetTemplateItem[] | null,
  sheet?: Sheet | null,
  inventory?: Inventory | null,
) => (text && items ? replaceReferences(text, getReferences(items, inventory), sheet ?? {}) : text);
