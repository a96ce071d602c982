import isEqual from 'lodash/isEqual';
import mapValues from 'lodash/mapValues';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import { Budget } from '../dice/budget';
import { ROLL_ERROR, rollResult } from '../dice/rollMarkup';
import { getReferences, processAttributes, type References, replaceReferences } from '../text/substitution';
import { type Links, sortByReads } from './order';
import type { Inventory, Sheet, SheetEntry, SheetTemplateItem } from './records';

/** The two parts of an entry that formulas can give. */
const FORMULAS = { value: 'formula', modifier: 'modFormula' } as const;
type Result = keyof typeof FORMULAS;

/** In so many a circle of formulas comes to rest, or never does. */
const PASSES = 10;

/** What all formulas of so many sheets may cost together: enough for some thousand short ones. */
export const getSheetBudget = (sheets = 1) => new Budget(sheets * 500_000, sheets * 5_000);

/** The sheet that the template's defaults make. */
export const getSheetFromTemplateDefaultValues = (items: readonly SheetTemplateItem[]): Sheet =>
  Object.fromEntries(items.map(item => [item.id, item.defaultValue]));

/**
 * The result of one formula; null when there is none. With the field that it is for, it is what the sheet will say: a
 * formula that counts on from itself has none.
 */
export const calculateFormulaValue = (
  formula: string | null | undefined,
  items?: readonly SheetTemplateItem[] | null,
  given?: Sheet | null,
  inventory?: Inventory | null,
  fieldId?: string,
  result: Result = 'value',
) => {
  if (!formula) return null;
  const sheet = given ?? getSheetFromTemplateDefaultValues(items ?? []);
  if (!fieldId || !items?.some(({ id }) => id === fieldId))
    return rollResult(processAttributes(formula, items, sheet, inventory));
  const written = { ...sheet, [fieldId]: { ...sheet[fieldId], [FORMULAS[result]]: formula } };
  const keepsRoll: KeepsRoll = (id, other) => id !== fieldId || other !== result;
  return settleSheet(items, written, inventory, keepsRoll)[fieldId]?.[result];
};

/** Computes all formulas of a sheet anew. */
export const recalculateSheet = (
  items: readonly SheetTemplateItem[] = [],
  sheet?: Sheet | null,
  inventory?: Inventory | null,
): Sheet => settleSheet(items, sheet ?? getSheetFromTemplateDefaultValues(items), inventory, () => false);

type KeepsRoll = (id: string, result: Result) => boolean;

/**
 * The same for a sheet that was saved: a formula with dice does not roll again where `keepsRoll` says that its result is
 * one that somebody has seen fall. Each formula is computed after those that it reads. Those that read each other, or
 * themselves, are errors unless they come to rest, as the highest value so far does: each save would change their numbers.
 */
export const settleSheet = (
  items: readonly SheetTemplateItem[],
  sheet: Sheet,
  inventory: Inventory | null | undefined,
  keepsRoll: KeepsRoll,
  budget = getSheetBudget(),
): Sheet => {
  const references = getReferences(items, inventory);
  const formulas = getFormulas(items, sheet);
  const reads = getReads(formulas, references, sheet, budget);
  const settled = { ...sheet };
  const calculated = new Map<string, string>();
  const calculate = ({ id, result, formula }: Formula) => {
    if (budget.isSpent) return ROLL_ERROR;
    budget.charge(formula.length);
    const expression = replaceReferences(formula, references, settled);
    // Dice that fell again in each pass would never let a circle rest.
    if (calculated.get(getPlace(id, result)) === expression) return settled[id]?.[result];
    calculated.set(getPlace(id, result), expression);
    const { diceLeft } = budget;
    const fresh = rollResult(expression, false, budget);
    const stored = sheet[id]?.[result];
    const hasFallen = stored !== undefined && stored !== null && stored !== ROLL_ERROR;
    return budget.diceLeft < diceLeft && hasFallen && keepsRoll(id, result) ? stored : fresh;
  };
  /** Says whether anything has changed. An entry stays the same object when its results are the stored ones. */
  const write = (places: string[], getValue: (formula: Formula) => Value) =>
    places
      .map(place => {
        const formula = formulas.get(place)!;
        const { id, result } = formula;
        const value = getValue(formula);
        const isNew = value !== settled[id]?.[result];
        if (isNew) settled[id] = { ...settled[id], [result]: value };
        return isNew;
      })
      .includes(true);
  for (const places of sortByReads(reads)) {
    const [first = ''] = places;
    const isCircle = places.length > 1 || reads.get(first)?.has(first);
    if (!isCircle) write(places, calculate);
    else {
      // A formula that was mended must not read its old error.
      write(places, ({ id, result }) => (settled[id]?.[result] === ROLL_ERROR ? 0 : settled[id]?.[result]));
      const comesToRest = Array.from({ length: PASSES }).some(() => !write(places, calculate));
      if (!comesToRest) write(places, () => ROLL_ERROR);
    }
  }
  return settled;
};

/** The template's default for a field, as one character gets it: what it leaves to dice falls for each anew. */
export const rollDefault = (
  items: readonly SheetTemplateItem[],
  { id, defaultValue }: SheetTemplateItem,
  sheet: Sheet = {},
  inventory?: Inventory | null,
) => settleSheet(items, { ...sheet, [id]: defaultValue }, inventory, other => other !== id)[id];

type Value = SheetEntry['value'];

interface Formula {
  id: string;
  result: Result;
  formula: string;
}

const getPlace = (id: string, result: Result) => `${id}.${result}`;

/** By the place of their result. */
const getFormulas = (items: readonly SheetTemplateItem[], sheet: Sheet) => {
  const formulas = new Map<string, Formula>();
  for (const { id, type } of items) {
    if (type === CHARACTER_SHEET_FIELD_TYPES.SECTION || !Object.hasOwn(sheet, id)) continue;
    for (const result of ['value', 'modifier'] as const) {
      const formula = sheet[id]?.[FORMULAS[result]];
      if (formula) formulas.set(getPlace(id, result), { id, result, formula });
    }
  }
  return formulas;
};

/** Which results each formula reads, also through texts that hold references themselves. */
const getReads = (
  formulas: ReadonlyMap<string, Formula>,
  references: References,
  sheet: Sheet,
  budget: Budget,
): Links => {
  let reads = new Set<string>();
  const read = (id: string, result: Result) => {
    const place = getPlace(id, result);
    if (!formulas.has(place)) return sheet[id]?.[result];
    reads.add(place);
    return 0;
  };
  const watched: Sheet = mapValues(sheet, (_, id) => ({
    get value() {
      return read(id, 'value');
    },
    get modifier() {
      return read(id, 'modifier');
    },
  }));
  return new Map(
    Array.from(formulas, ([place, { formula }]) => {
      reads = new Set();
      if (!budget.isSpent) budget.charge(replaceReferences(formula, references, watched).length);
      return [place, reads];
    }),
  );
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
