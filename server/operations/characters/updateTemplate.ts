/*
 * Replaces a campaign's sheet template and brings its characters' sheets into line with it.
 * Everything is read first: the campaign, the old items and the characters that are not deleted.
 * Then the template is set, and each sheet takes its defaults and is computed anew, all in one
 * transaction. One budget for formulas covers the whole run.
 */
import isEqual from 'lodash/isEqual';
import { LARGEST_SHEET } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { CHARACTERS } from '../../../src/core/paths';
import type { Sheet, SheetTemplateItem } from '../../../src/core/records';
import type { Budget } from '../../../src/messaging/dice/budget';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { applyDefaults, hasSameFormulas } from '../../../src/messaging/sheets/changes';
import { getSheetBudget, settleSheet } from '../../../src/messaging/sheets/recalculation';
import { id, readArgs } from '../args';
import { getCampaign, needs } from '../campaigns/changeCampaign';
import { type Operation, Refusal } from '../cloud';
import { campaignPath, templatePath } from '../paths';
import { newRecord, sizeOf } from '../records';
import { changeCharacter, getItems } from './changeCharacter';
import type { StoredCharacter } from './changeLog';
import { templateFields, templateItems } from './template';

/** A campaign may have 300 characters: nobody is served while their formulas are computed. */
const getBudget = () => getSheetBudget(10);

/** A roll stands until its formula changes. */
const followTemplate = (
  items: readonly SheetTemplateItem[],
  { sheet: old = {}, inventory }: StoredCharacter,
  budget: Budget,
): Sheet => {
  const sheet = applyDefaults(items, old);
  // With 1d6 before and after, the old result stays; with 2d6 instead, the entry is rolled anew.
  const keepsRoll = (itemId: string) => hasSameFormulas(old[itemId], sheet[itemId]);
  const settled = settleSheet(items, sheet, inventory, keepsRoll, budget);
  // The results come with the next change of the character.
  return budget.isSpent || budget.diceLeft < 0 ? sheet : settled;
};

/** Replaces the whole template; every sheet of the campaign follows in the same commit. */
export const updateTemplate: Operation = async (call, args) => {
  const { campaignId, sheetTemplate: items } = readArgs(args, {
    campaignId: id,
    sheetTemplate: templateItems,
  });
  await call.cloud.transaction(async transaction => {
    needs(ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE)(await getCampaign(transaction, campaignId), call.uid);
    // Must be read before the new template is set, as its size decides how large the new one may
    // be.
    const before = await getItems(transaction, campaignId);
    // One that is larger already may stay so.
    if (sizeOf(items) > Math.max(LARGEST_SHEET, sizeOf(before)))
      throw new Refusal('failed-precondition', ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
    const characters = await transaction.query({
      from: `${campaignPath(campaignId)}/${CHARACTERS}`,
      where: [['_deleted', '==', false]],
    });
    transaction.set(templatePath(campaignId), newRecord(templateFields(items)));
    // Made once outside the loop, so what one sheet uses up is missing for the next. A budget for
    // each sheet would let the time grow with the number of characters.
    const budget = getBudget();
    // Inside the loop before is the character's record, no longer the old items.
    for (const { id: characterId, data: before } of characters) {
      const sheet = followTemplate(items, before, budget);
      // A sheet that stays the same gets no write and no entry in the log.
      if (isEqual(sheet, before.sheet ?? {})) continue;
      // No userId is given, so the log doesn't count this as the edit of a person.
      changeCharacter(call, transaction, { campaignId, characterId, before, changed: { sheet }, items });
    }
  });
};
