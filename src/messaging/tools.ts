import { fsMessages } from '../data/app';
import { currentUserCampaignCrud } from './chats/userCampaigns';
import { sendMessageText } from './queue/sending';

const tools = { currentUserCampaignCrud, fsMessages, sendMessageText };
export type MessagingTools = typeof tools;

// For a developer's console, and for journeys and benches that measure inside the page.
if (process.env.EXPO_PUBLIC_ENV !== 'prod') Object.assign(globalThis, { zundMessaging: tools });
