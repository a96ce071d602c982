import isEqual from 'lodash/isEqual';
import type { Character, SheetTemplate } from '../../src/core/records';
import type { Data } from '../operations/cloud';
import type { DocumentWrite } from './guard';

/** Players name no locked entry, not even as it is: what formulas give there is the server's. */
export const keepsLockedEntries = (
  template: Data | undefined,
  { before, after, fields }: Pick<DocumentWrite, 'before' | 'after' | 'fields'>,
) => {
  const { lockedIds = [] } = (template ?? {}) as SheetTemplate;
  const [old, now] = [before, after].map(data => (data as Character | undefined)?.sheet);
  return lockedIds.every(
    id =>
      !fields.some(field => `${field}.`.startsWith(`sheet.${id}.`)) &&
      isEqual(old?.[id] ?? null, now?.[id] ?? null),
  );
};
