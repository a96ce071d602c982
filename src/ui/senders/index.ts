export { ChatSenders, useVoiceName } from './ChatSenders';
export { ChatSendersBar } from './ChatSendersBar';
export { toChosenSender } from './selection';
