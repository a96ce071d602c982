import { useState } from 'react';
import type { Sheet } from '../../core/records';
import { keepUnchangedEntries } from '../../messaging/sheets/recalculation';

/** A live sheet whose equal entries stay the same objects, so that only changed rows draw again. */
export const useUnchangedProperties = (sheet: Sheet | null | undefined) => {
  const [held, setHeld] = useState({ given: sheet, kept: sheet });
  if (held.given === sheet) return held.kept;
  const kept = sheet && held.kept ? keepUnchangedEntries(held.kept, sheet) : sheet;
  setHeld({ given: sheet, kept });
  return kept;
};
