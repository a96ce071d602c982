import kebabCase from 'lodash/kebabCase';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { Sheet, SheetTemplateItem } from '../../core/records';
import { recalculateSheet } from '../../messaging/sheets/recalculation';
import { type EntryValues, toEntry, toEntryValues } from '../field/entryValues';

type Items = readonly SheetTemplateItem[];

const { SECTION, TEXT_AREA } = CHARACTER_SHEET_FIELD_TYPES;

export const isSection = ({ type }: Pick<SheetTemplateItem, 'type'>) => type === SECTION;

export interface SectionGroup {
  /** Absent for the fields before the first section. */
  section?: SheetTemplateItem;
  items: SheetTemplateItem[];
  /** The place of its first item in the whole list. */
  order: number;
}

export const getSections = (items: Items) => {
  const groups: SectionGroup[] = [];
  items.forEach((item, order) => {
    const last = groups.at(-1);
    if (isSection(item)) groups.push({ section: item, items: [], order });
    else if (last) last.items.push(item);
    else groups.push({ items: [item], order });
  });
  return groups;
};

/** Takes away a field, or a section with all its fields. */
export const removeItem = (items: Items, id: string) => {
  const start = items.findIndex(item => item.id === id);
  if (start < 0) return [...items];
  const size = getSections(items).find(({ section }) => section?.id === id)?.items.length ?? 0;
  return items.filter((_, i) => i < start || i > start + size);
};

/** Puts the item in the place of its older self; a new one at `place`, or behind `previousId` if that has moved. */
export const putItem = (
  items: Items,
  item: SheetTemplateItem,
  { place, previousId }: { place: number; previousId?: string },
) => {
  if (items.some(({ id }) => id === item.id)) return items.map(held => (held.id === item.id ? item : held));
  const previous = items.findIndex(({ id }) => id === previousId);
  return items.toSpliced(previous < 0 ? place : previous + 1, 0, item);
};

/** Runs of "-" that the second step makes stay. */
export const formatRef = <Text extends string | undefined>(text: Text) =>
  text
    ?.replace(/-+/g, '-')
    .replace(/[^A-Za-z0-9_]/g, '-')
    .toLowerCase() as Text;

/** By which formulas find a field. */
export const getEffectiveRef = ({ ref, label }: { ref?: string; label?: string }) => ref || kebabCase(label);

/** The items with the values of a sheet as their defaults. */
export const getNewSheetTemplate = (items: Items, sheet: Sheet): SheetTemplateItem[] =>
  items.map(item => (sheet[item.id] ? { ...item, defaultValue: sheet[item.id] } : item));

/** All default values, their formulas computed anew over the whole template. */
export const recalculateDefaults = (items: Items) => getNewSheetTemplate(items, recalculateSheet(items));

/** A field as its editor holds it; a new one has no type yet. */
export type PropertyValues = Omit<SheetTemplateItem, 'type' | 'defaultValue'> & {
  type?: SheetTemplateItem['type'];
  useDefaultValues: boolean;
  defaultValue: EntryValues;
};

/** A long text is typed, also where the field had a formula before it became one. */
export const settleExpression = (values: PropertyValues): PropertyValues =>
  values.type === TEXT_AREA && values.defaultValue.hasExpression
    ? { ...values, defaultValue: { ...values.defaultValue, hasExpression: false } }
    : values;

export const toPropertyValues = (item: SheetTemplateItem) =>
  settleExpression({
    ...item,
    useDefaultValues: !!item.defaultValue,
    defaultValue: toEntryValues(item.defaultValue),
  });

/** The item to store. */
export const deleteFormControlProps = (values: PropertyValues) => {
  const { useDefaultValues, defaultValue, ...item } = settleExpression(values);
  return { ...item, ...(useDefaultValues && { defaultValue: toEntry(defaultValue) }) } as SheetTemplateItem;
};
