import { oldestFirst } from './logic/directions';
import { ChatMessagesWeb } from './web/ChatMessagesWeb';
import { withMessagesLogic } from './withMessagesLogic';

export const ChatMessageList = withMessagesLogic(ChatMessagesWeb, oldestFirst);
