import isEqual from 'lodash/isEqual';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import { Budget } from '../dice/budget';
import { ROLL_ERROR, rollResult } from '../dice/rollMarkup';
import { getReferences, processAttributes, type References, replaceReferences } from '../text/substitution';
import type { Inventory, Sheet, SheetEntry, SheetTemplateItem } from './records';

/** A chain of formulas, each reading the one before, gains one right value with each pass. */
const PASSES = 5;

/** What all formulas of a sheet may cost together: enough for some hundred in each pass. */
const getSheetBudget = () => new Budget(250_000, 5_000);

/** The sheet that the template's defaults make. */
export const getSheetFromTemplateDefaultValues = (items: readonly SheetTemplateItem[]): Sheet =>
  Object.fromEntries(items.map(item => [item.id, item.defaultValue]));

/** The result of one formula; null when there is none. */
export const calculateFormulaValue = (
  formula: string | null | undefined,
  items?: readonly SheetTemplateItem[] | null,
  sheet?: Sheet | null,
  inventory?: Inventory | null,
) => {
  if (!formula) return null;
  return rollResult(
    processAttributes(formula, items, sheet ?? getSheetFromTemplateDefaultValues(items ?? []), inventory),
  );
};

/**
 * Computes all formulas of a sheet anew. Each pass reads the results of the pass before, until nothing changes or the
 * passes end: formulas with dice, and formulas that refer to each other, never settle.
 */
export const recalculateSheet = (
  items: readonly SheetTemplateItem[] = [],
  sheet?: Sheet | null,
  inventory?: Inventory | null,
  passes = PASSES,
): Sheet => {
  const references = getReferences(items, inventory);
  const properties = new Set(
    items.filter(item => item.type !== CHARACTER_SHEET_FIELD_TYPES.SECTION).map(item => item.id),
  );
  const budget = getSheetBudget();
  let current = sheet ?? getSheetFromTemplateDefaultValues(items);
  for (let pass = 0; pass < passes; pass++) {
    const next = Object.fromEntries(
      Object.entries(current).map(([id, entry]) => [
        id,
        entry && properties.has(id) ? recalculateEntry(entry, references, current, budget) : entry,
      ]),
    );
    const isSettled = Object.keys(next).every(id => next[id] === current[id]);
    current = next;
    if (isSettled) break;
  }
  return current;
};

/** The same object when its results are the stored ones. */
const recalculateEntry = (entry: SheetEntry, references: References, sheet: Sheet, budget: Budget) => {
  const calculate = (formula: string) => {
    if (budget.isSpent) return ROLL_ERROR;
    budget.charge(formula.length);
    return rollResult(replaceReferences(formula, references, sheet), false, budget);
  };
  const value = entry.formula ? calculate(entry.formula) : entry.value;
  const modifier = entry.modFormula ? calculate(entry.modFormula) : entry.modifier;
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
  Object.fromEntries(
    Object.entries(sheet).map(([id, entry]) => [id, isEqual(old[id], entry) ? old[id] : entry]),
  );
