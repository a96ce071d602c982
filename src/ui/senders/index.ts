export { ChatSenders } from './ChatSenders';
export { ChatSendersBar, type ChatSendersBarProps } from './ChatSendersBar';
export { toChosenSender } from './selection';
