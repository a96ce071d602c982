import type { Sheet, SheetEntry, SheetTemplateItem } from '../../src/messaging/sheets/records';
import type { Data } from '../operations/cloud';

/** What somebody typed. Results of formulas are left out: they rightly follow what a player changes elsewhere. */
const typed = ({ value, modifier, formula, modFormula }: SheetEntry) =>
  JSON.stringify(
    [formula || value, modFormula || modifier].map(part => (part === '' ? null : (part ?? null))),
  );

/** An entry that the character lacked may appear with the template's default. */
export const keepsLockedEntries = (template: Data | undefined, before: Data, after: Data) => {
  const items = (template?.sheetTemplate ?? []) as SheetTemplateItem[];
  const [old, now] = [before.sheet, after.sheet].map(sheet => (sheet ?? {}) as Sheet);
  return items
    .filter(({ locked }) => locked)
    .every(({ id, defaultValue }) => {
      const next = typed(now?.[id] ?? {});
      return next === typed(old?.[id] ?? {}) || (!old?.[id] && next === typed(defaultValue ?? {}));
    });
};
