import type { LocalMessage } from '../../data/app/records';

/** What the message list holds: messages, and rows of its own, whose text can be a count. */
export type ChatRow = Omit<LocalMessage, 'text'> & { text?: string | number | false };

/** How the user wants this chat's messages to look. */
export interface ChatSettings {
  disableTextFormatting: boolean;
  showRollResult: boolean;
  hidePlayerNameOnChat: boolean;
}
