import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../../../src/core/constants';
import type { SheetTemplateItem } from '../../../src/core/records';
import { flag, id, listOf, oneOf, optional, readArgs, refuseArgument, text } from '../args';
import { Refusal } from '../cloud';

/** Far more than anyone would fill in; a document has room for about so many. */
const MAX_ITEMS = 500;

const { SHEET_AREA, SHEET_DESCRIPTION, SHEET_FORMULA, SHEET_LABEL, SHEET_REF } = FIELD_LIMITS;

/** A typed value or what a formula gave. */
const value = (given: unknown, name: string) =>
  typeof given === 'number' && Number.isFinite(given) ? given : text(SHEET_AREA)(given, name);

const withoutAbsent = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, given]) => given !== undefined)) as T;

const defaultValue = (given: unknown) =>
  withoutAbsent(
    readArgs(given, {
      value: optional(value),
      modifier: optional(value),
      formula: optional(text(SHEET_FORMULA)),
      modFormula: optional(text(SHEET_FORMULA)),
    }),
  );

const readItem = (given: unknown): SheetTemplateItem => {
  const item = readArgs(given, {
    id,
    type: oneOf(CHARACTER_SHEET_FIELD_TYPES),
    label: text(SHEET_LABEL),
    ref: optional(text(SHEET_REF)),
    description: optional(text(SHEET_DESCRIPTION)),
    haveModifier: optional(flag),
    locked: optional(flag),
    hidden: optional(flag),
    defaultValue: optional(defaultValue),
  });
  if (!item.label) refuseArgument('label is missing.');
  return withoutAbsent(item);
};

/** Names each item that is refused by its place in the list, in brackets: the app puts its label there. */
export const templateItems = (given: unknown, name: string): SheetTemplateItem[] => {
  const faults: string[] = [];
  const known = new Set<string>();
  const items = listOf(item => item, MAX_ITEMS)(given, name).flatMap((one, i) => {
    try {
      const item = readItem(one);
      if (known.has(item.id)) refuseArgument('the id is taken.');
      known.add(item.id);
      return [item];
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      faults.push(`[${i}]: ${error.message}`);
      return [];
    }
  });
  return faults.length ? refuseArgument(faults.join('; ')) : items;
};

/** The fields of a sheet template's document. */
export const templateFields = (sheetTemplate: readonly SheetTemplateItem[]) => ({
  sheetTemplate,
  lockedIds: sheetTemplate.filter(({ locked }) => locked).map(item => item.id),
});
