import isEqual from 'lodash/isEqual';
import type { Sheet, SheetEntry, SheetTemplateItem } from './records';

type Entry = SheetEntry | null | undefined;

const PARTS = [
  { formula: 'formula', result: 'value' },
  { formula: 'modFormula', result: 'modifier' },
] as const;

export const hasSameFormulas = (one: Entry, other: Entry) =>
  PARTS.every(({ formula }) => (one?.[formula] || null) === (other?.[formula] || null));

/** What the formulas of an entry gave, where the default has the same ones. */
const getKeptResults = (entry: Entry, defaultValue: SheetEntry): SheetEntry =>
  Object.fromEntries(
    PARTS.filter(({ formula }) => defaultValue[formula] && defaultValue[formula] === entry?.[formula]).map(
      ({ result }) => [result, entry?.[result] ?? null],
    ),
  );

/** Entries follow the template's defaults until somebody edits them. */
export const applyDefaults = (items: readonly SheetTemplateItem[], sheet: Sheet): Sheet => {
  const next = { ...sheet };
  for (const { id, defaultValue } of items) {
    const entry = sheet[id];
    if (defaultValue && (!entry || entry.default)) {
      next[id] = { ...defaultValue, ...getKeptResults(entry, defaultValue), default: true };
    } else if (entry?.default) {
      const { default: _, ...own } = entry;
      next[id] = own;
    }
  }
  return next;
};

/**
 * The fields of a character that the save of a sheet writes. An entry that the user edited is written whole; of one that
 * only follows, just what its formulas gave, together with them: the server drops results of formulas that somebody else
 * has replaced in the meantime. So nobody undoes what others save. Locked entries are the server's where the user may not
 * edit them.
 */
export const getSheetPatch = (
  before: Sheet | null | undefined,
  after: Sheet,
  editedIds: readonly string[] = [],
  lockedIds: readonly string[] = [],
): Partial<Record<`sheet.${string}`, unknown>> =>
  Object.fromEntries(
    Object.entries(after)
      .filter(([id, entry]) => !lockedIds.includes(id) && !isEqual(entry, before?.[id]))
      .flatMap(([id, entry]): [string, unknown][] => {
        if (!entry || editedIds.includes(id)) return [[`sheet.${id}`, entry ?? null]];
        return PARTS.filter(({ formula }) => entry[formula])
          .flatMap(({ formula, result }) => [formula, result])
          .map(name => [`sheet.${id}.${name}`, entry[name]]);
      }),
  );
