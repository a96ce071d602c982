import { callableCampaignMacro } from '../../core/callables';
import { MACRO_TYPES, type MacroType } from '../../core/clientConstants';
import type { Macro } from '../../core/records';
import { FieldValue } from '../../data/db/vocabulary';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';

/** Without a macro the stored one is deleted. Private ones need no connection. */
export const saveMacro = async (campaignId: string, type: MacroType, macroId: string, macro?: Macro) => {
  if (type === MACRO_TYPES.PUBLIC) await callableCampaignMacro({ campaignId, macroId, macro });
  else {
    await currentUserCampaignCrud(campaignId).update({ [`macros.${macroId}`]: macro ?? FieldValue.delete() });
  }
};
