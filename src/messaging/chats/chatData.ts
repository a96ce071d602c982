import type { MessageMediaType } from '../../data/app/messages';
import type { Stored } from '../../data/app/records';
import type { ChatSender } from '../senders/chatSender';

/** @public */
export const CHAT_DATA_FIELDS = {
  SENDER: 'sender',
  MESSAGE: 'message',
  STATUS: 'status', // holds the next three
  STATUS_TYPE: 'type',
  STATUS_MESSAGE_ID: 'messageId',
  STATUS_MESSAGE_MEDIA_TYPE: 'messageMediaType',
} as const;

/** Rows on devices hold these numbers. */
export const CHAT_DATA_STATUS = { EDITING: 1, REPLYING: 2 } as const;

/** Which message is being edited. */
export interface ChatEdit {
  type: (typeof CHAT_DATA_STATUS)[keyof typeof CHAT_DATA_STATUS];
  messageId: string;
  /** Null for a text. */
  messageMediaType: MessageMediaType | null;
  /** The voice before the edit, which speaks again after it. */
  before?: ChatSender;
}

/** What the user has begun in a chat on this device; the row has the chat's id. */
export type ChatDataRecord = Stored & {
  /** The voice last chosen. */
  sender?: Partial<ChatSender>;
  /** The draft. */
  message?: string;
  /** The browser's tab that has written it. */
  tab?: string;
  /** Drafts of other tabs that were written over unseen; each finds its own again. */
  unseen?: Record<string, string>;
  /** What stood in the input when the edit began: the draft again when it ends. */
  putAside?: string | null;
  status?: ChatEdit | null;
  /** The characters that the user knows to be theirs. */
  characters?: string[];
};
