import isEqual from 'lodash/isEqual';
import { CHARACTERS } from '../../../src/core/paths';
import type { Sheet, SheetTemplateItem } from '../../../src/core/records';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { applyDefaults, hasSameFormulas } from '../../../src/messaging/sheets/changes';
import { settleSheet } from '../../../src/messaging/sheets/recalculation';
import { id, readArgs } from '../args';
import { getCampaign, needs } from '../campaigns/changeCampaign';
import type { Operation } from '../cloud';
import { campaignPath, templatePath } from '../paths';
import { newRecord } from '../records';
import { changeCharacter } from './changeCharacter';
import type { StoredCharacter } from './changeLog';
import { templateFields, templateItems } from './template';

/** A roll stands until its formula changes. */
const followTemplate = (
  items: readonly SheetTemplateItem[],
  { sheet: old = {}, inventory }: StoredCharacter,
): Sheet => {
  const sheet = applyDefaults(items, old);
  return settleSheet(items, sheet, inventory, itemId => hasSameFormulas(old[itemId], sheet[itemId]));
};

/** Replaces the whole template; every sheet of the campaign follows in the same commit. */
export const updateTemplate: Operation = async (call, args) => {
  const { campaignId, sheetTemplate: items } = readArgs(args, {
    campaignId: id,
    sheetTemplate: templateItems,
  });
  await call.cloud.transaction(async transaction => {
    needs(ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE)(await getCampaign(transaction, campaignId), call.uid);
    const characters = await transaction.query({
      from: `${campaignPath(campaignId)}/${CHARACTERS}`,
      where: [['_deleted', '==', false]],
    });
    transaction.set(templatePath(campaignId), newRecord(templateFields(items)));
    for (const { id: characterId, data: before } of characters) {
      const sheet = followTemplate(items, before);
      if (isEqual(sheet, before.sheet ?? {})) continue;
      changeCharacter(call, transaction, { campaignId, characterId, before, changed: { sheet }, items });
    }
  });
};
