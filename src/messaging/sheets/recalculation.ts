import isEmpty from 'lodash/isEmpty';
import isEqual from 'lodash/isEqual';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import { Budget } from '../dice/budget';
import { ROLL_ERROR, rollResult } from '../dice/rollMarkup';
import {
  getReferenceName,
  getReferences,
  processAttributes,
  type References,
  replaceReferences,
} from '../text/substitution';
import type { Inventory, Sheet, SheetEntry, SheetTemplateItem } from './records';

/** A chain of formulas, each reading the one before, gains one right value with each pass. */
const PASSES = 5;

/** What all formulas of so many sheets may cost together: enough for some hundred in each pass. */
export const getSheetBudget = (sheets = 1) => new Budget(sheets * 250_000, sheets * 5_000);

/** The sheet that the template's defaults make. */
export const getSheetFromTemplateDefaultValues = (items: readonly SheetTemplateItem[]): Sheet =>
  Object.fromEntries(items.map(item => [item.id, item.defaultValue]));

/** The result of one formula; null when there is none. With the field that it is for, also when it reads its own result. */
export const calculateFormulaValue = (
  formula: string | null | undefined,
  items?: readonly SheetTemplateItem[] | null,
  given?: Sheet | null,
  inventory?: Inventory | null,
  fieldId?: string,
) => {
  if (!formula) return null;
  const sheet = given ?? getSheetFromTemplateDefaultValues(items ?? []);
  const field = items?.find(({ id }) => id === fieldId);
  if (!items || !field || !readsItself(formula, field))
    return rollResult(processAttributes(formula, items, sheet, inventory));
  const defaultValue = { ...sheet[field.id], formula };
  return rollDefault(items, { ...field, defaultValue }, sheet, inventory)?.value;
};

/**
 * Computes all formulas of a sheet anew. Each pass reads the results of the pass before, until nothing changes or the
 * passes end: formulas with dice, and formulas that refer to each other, never settle. One that counts on from its own
 * result is an error: each save would change its number.
 */
export const recalculateSheet = (
  items: readonly SheetTemplateItem[] = [],
  sheet?: Sheet | null,
  inventory?: Inventory | null,
  passes = PASSES,
): Sheet => runPasses(items, sheet ?? getSheetFromTemplateDefaultValues(items), inventory, passes);

/** What a formula has drawn dice for. */
interface Roll {
  id: string;
  result: 'value' | 'modifier';
  /** The formula with the values that it reads. */
  expression: string;
  stored: SheetEntry['value'];
}

/**
 * The same for a sheet that was saved: a formula with dice rolls again only when what it reads has changed since, and not
 * at all where `keepsRoll` says that its result is one that somebody has seen fall. So what depends on a roll fits it.
 */
export const settleSheet = (
  items: readonly SheetTemplateItem[],
  sheet: Sheet,
  inventory: Inventory | null | undefined,
  keepsRoll: (id: string) => boolean,
  budget?: Budget,
): Sheet => {
  const rolled = new Map<string, string>();
  const isKept = ({ id, result, expression, stored }: Roll) => {
    const place = `${id}.${result}`;
    const last = rolled.get(place);
    const hasFallen = stored !== undefined && stored !== null && stored !== ROLL_ERROR;
    if (last === undefined ? hasFallen && keepsRoll(id) : last === expression) return true;
    rolled.set(place, expression);
    return false;
  };
  return runPasses(items, sheet, inventory, PASSES, isKept, budget);
};

/** The template's default for a field, as one character gets it: what it leaves to dice falls for each anew. */
export const rollDefault = (
  items: readonly SheetTemplateItem[],
  { id, defaultValue }: SheetTemplateItem,
  sheet: Sheet = {},
  inventory?: Inventory | null,
) => settleSheet(items, { ...sheet, [id]: defaultValue }, inventory, other => other !== id)[id];

const runPasses = (
  items: readonly SheetTemplateItem[],
  sheet: Sheet,
  inventory: Inventory | null | undefined,
  passes: number,
  keepsRoll: (roll: Roll) => boolean = () => false,
  budget = getSheetBudget(),
): Sheet => {
  const references = getReferences(items, inventory);
  const properties = new Set(
    items.filter(item => item.type !== CHARACTER_SHEET_FIELD_TYPES.SECTION).map(item => item.id),
  );
  let before = sheet;
  let current = sheet;
  for (let pass = 0; pass < passes; pass++) {
    const next = Object.fromEntries(
      Object.entries(current).map(([id, entry]) => [
        id,
        entry && properties.has(id)
          ? recalculateEntry(entry, references, current, budget, roll => keepsRoll({ id, ...roll }))
          : entry,
      ]),
    );
    const isSettled = Object.keys(next).every(id => next[id] === current[id]);
    if (isSettled) return next;
    before = current;
    current = next;
  }
  const counting = findCounting(items, before, current);
  // What reads them is an error too.
  return isEmpty(counting)
    ? current
    : runPasses(items, { ...current, ...counting }, inventory, passes - 1, keepsRoll, budget);
};

const readsItself = (formula: string | null | undefined, item: SheetTemplateItem) =>
  formula?.includes(`:${getReferenceName(item)}:`);

/** The entries whose formula reads its own result and has changed it, as errors. */
const findCounting = (items: readonly SheetTemplateItem[], before: Sheet, after: Sheet): Sheet =>
  Object.fromEntries(
    items.flatMap(item => {
      const entry = after[item.id];
      const isCounting = readsItself(entry?.formula, item) && entry?.value !== before[item.id]?.value;
      return isCounting ? [[item.id, { ...entry, value: ROLL_ERROR }]] : [];
    }),
  );

/** The same object when its results are the stored ones. */
const recalculateEntry = (
  entry: SheetEntry,
  references: References,
  sheet: Sheet,
  budget: Budget,
  keepsRoll: (roll: Omit<Roll, 'id'>) => boolean,
) => {
  const calculate = (formula: string, result: Roll['result']) => {
    if (budget.isSpent) return ROLL_ERROR;
    budget.charge(formula.length);
    const { diceLeft } = budget;
    const expression = replaceReferences(formula, references, sheet);
    const fresh = rollResult(expression, false, budget);
    const stored = entry[result];
    return budget.diceLeft < diceLeft && keepsRoll({ result, expression, stored }) ? stored : fresh;
  };
  const value = entry.formula ? calculate(entry.formula, 'value') : entry.value;
  const modifier = entry.modFormula ? calculate(entry.modFormula, 'modifier') : entry.modifier;
  if (value === entry.value && modifier === entry.modifier) return entry;
  return {
    ...entry,
    ...(entry.formula ? { value } : undefined),
    ...(entry.modFormula ? { modifier } : undefined),
  };
};

/** Whether an entry's modifier is worth a badge: 0 is, an empty text is not. */
export const getShowBadge = (haveModifier?: boolean, modifier?: string | number | null) =>
  !!haveModifier && (typeof modifier === 'number' || !!modifier);

/** The new sheet with the old objects of all entries that are equal, so that only changed rows draw again. */
export const keepUnchangedEntries = (old: Sheet, sheet: Sheet): Sheet =>
  isEqual(old, sheet)
    ? old
    : Object.fromEntries(
        Object.entries(sheet).map(([id, entry]) => [id, isEqual(old[id], entry) ? old[id] : entry]),
      );
