import { fsMessages } from '../../data/app/messages';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';
import { sendMessageText } from '../../messaging/queue/sending';

/** For a developer's console, and for what measures inside the page. */
const tools = { currentUserCampaignCrud, fsMessages, sendMessageText };
export type MessagingTools = typeof tools;
Object.assign(globalThis, { zundMessaging: tools });
