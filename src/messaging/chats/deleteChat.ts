/*
 * Clears a chat from the local databases step by step, from the draft to the chat's own row.
 */
import { CHAT_TYPES } from '../../core/chatEnums';
import { deviceDb, fsCampaigns, fsChats, fsMessages, syncDb } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import { forgetDraft } from './drafts';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates, fsChatData } from './references';

/** Removes all that this device holds of a chat. The server keeps everything. */
export const deleteChat = async (chatId: string) => {
  const chat = await fsChats.doc(chatId).get();
  // Cancels a save that is still waiting, which would else write the record anew after its
  // removal.
  await forgetDraft(chatId);
  await deviceDb.db.delQueryPermanently(fsMessages.where('campaignId', OP.EQUAL, chatId));
  if (chat?.type === CHAT_TYPES.CAMPAIGN) {
    await syncDb.db.delAllPermanently(fsCampaignsCharacters(chatId).path);
    await syncDb.db.delAllPermanently(fsCampaignsSheetTemplates(chatId).path);
  }
  // `fsChats` goes last: after a failure halfway, a second call still finds the type.
  for (const { path } of [fsCampaigns, fsChatData, fsChats]) await deviceDb.db.delPermanently(path, chatId);
};
