import { ChatMessagesNative } from './ChatMessagesNative';
import { newestFirst } from './logic/directions';
import { withMessagesLogic } from './withMessagesLogic';

export const ChatMessageList = withMessagesLogic(ChatMessagesNative, newestFirst);
