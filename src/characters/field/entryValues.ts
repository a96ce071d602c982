import omit from 'lodash/omit';
import type { SheetEntry } from '../../core/records';

/** A sheet value as its form holds it: the switch to formulas is not stored. */
export type EntryValues = SheetEntry & {
  hasExpression?: boolean;
  /** The formula screen was opened, which counts as a change. */
  isOpened?: boolean;
};

export const toEntryValues = (entry: SheetEntry | null | undefined): EntryValues => ({
  ...entry,
  hasExpression: !!entry?.formula || !!entry?.modFormula,
});

export const toEntry = ({ hasExpression, ...entry }: EntryValues): SheetEntry =>
  omit(entry, hasExpression ? ['isOpened'] : ['isOpened', 'formula', 'modFormula']);
