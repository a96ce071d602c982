import { FIELD_LIMITS, MAX_VALUES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { type Check, id, optional, readArgs, refuseArgument, text } from '../args';
import { erase, type Operation, Refusal } from '../cloud';
import { campaignPath } from '../paths';
import { changes } from '../records';
import { changeCampaign, needs } from './changeCampaign';

const filled =
  (limit: number): Check<string> =>
  (value, name) =>
    text(limit)(value, name) || refuseArgument(`${name} is missing.`);

const macroInfo = (given: unknown) =>
  readArgs(given, { name: filled(FIELD_LIMITS.MACRO_NAME), value: filled(FIELD_LIMITS.MACRO_VALUE) });

/** Creates, replaces or, when none is given, deletes a public macro. */
export const saveMacro: Operation = async (call, args) => {
  const { campaignId, macroId, macro } = readArgs(args, {
    campaignId: id,
    macroId: id,
    macro: optional(macroInfo),
  });
  const mayEdit = needs(ACTIONS.CAMPAIGN.EDIT_PUBLIC_MACROS);
  await changeCampaign(call, campaignId, mayEdit, async ({ campaign, transaction }) => {
    const macros = campaign.macros ?? {};
    const isKnown = Object.hasOwn(macros, macroId);
    if (!macro && !isKnown) return;
    if (macro && !isKnown && Object.keys(macros).length >= MAX_VALUES.MACROS) {
      throw new Refusal('failed-precondition', ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
    }
    transaction.update(campaignPath(campaignId), changes({ [`macros.${macroId}`]: macro ?? erase }));
  });
};
