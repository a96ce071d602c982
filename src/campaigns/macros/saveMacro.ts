import { callableCampaignMacro } from '../../core/callables';
import { MACRO_TYPES, type MacroType } from '../../core/clientConstants';
import type { Macro } from '../../core/records';
import { FieldValue } from '../../data/db/vocabulary';
import { updateCampaign } from '../../messaging/chats/campaigns';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';

/** Without a macro the stored one is deleted. Private ones need no connection. */
export const saveMacro = async (campaignId: string, type: MacroType, macroId: string, macro?: Macro) => {
  const change = { [`macros.${macroId}` as const]: macro ?? FieldValue.delete() };
  if (type === MACRO_TYPES.PUBLIC) {
    await callableCampaignMacro({ campaignId, macroId, macro });
    // The next message may use it, before the campaign comes from the server.
    await updateCampaign(campaignId, change);
  } else await currentUserCampaignCrud(campaignId).update(change);
};
