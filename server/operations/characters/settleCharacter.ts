import isEqual from 'lodash/isEqual';
import type { Sheet, SheetTemplate } from '../../../src/core/records';
import { hasSameFormulas } from '../../../src/messaging/sheets/changes';
import { settleSheet } from '../../../src/messaging/sheets/recalculation';
import type { FollowUp } from '../followUps';
import { templatePath } from '../paths';
import { changes } from '../records';
import { logChange, type StoredCharacter } from './changeLog';

/**
 * Results that came without a whole entry are what formulas gave on the writer's device. Where somebody else has changed
 * the formulas in the meantime, the entry stays as it was.
 */
const dropOutdated = (before: Sheet, after: Sheet, fields: string[]): Sheet =>
  Object.fromEntries(
    Object.entries(after).flatMap(([id, entry]) => {
      const isWhole = fields.includes('sheet') || fields.includes(`sheet.${id}`);
      const old = Object.hasOwn(before, id) ? before[id] : undefined;
      if (isWhole || hasSameFormulas(old, entry)) return [[id, entry]];
      return old === undefined ? [] : [[id, old]];
    }),
  );

/**
 * After somebody has written to a character: formulas read the whole sheet, of which a device may hold an older state.
 * What dice gave stays.
 */
export const settleCharacter: FollowUp = (call, { path, uid, before, data, fields }) => {
  const [, campaignId = '', , characterId = ''] = path.split('/');
  const template = call.get(templatePath(campaignId)) as SheetTemplate | undefined;
  const items = template?.sheetTemplate ?? [];
  const [old, written] = [before as StoredCharacter, data as StoredCharacter];
  const writtenSheet = dropOutdated(old.sheet ?? {}, written.sheet ?? {}, fields);
  const sheet = settleSheet(items, writtenSheet, written.inventory, () => true);
  if (!isEqual(sheet, written.sheet ?? {})) call.update(path, changes({ sheet }));
  logChange(call, call, {
    campaignId,
    characterId,
    items,
    userId: uid,
    before: old,
    after: { ...written, sheet },
  });
};
