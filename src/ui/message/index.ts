export { ChatDeleted } from './ChatDeleted';
export { onEmailPress, onPhonePress, onUrlPress } from './linkPresses';
export { MessageParsed, type MessageParsedProps } from './MessageParsed';
export { RollParsed } from './RollParsed';
export { RollResultPill } from './RollResultPill';
export { SystemMessageText } from './SystemMessageText';
export { translateRolls } from './translateOutcome';
export { type ChatMessageSender, useChatMessageSender } from './useChatMessageSender';
