import type { ReactNode } from 'react';
import type { ChatEdit } from '../../messaging/chats/chatData';
import type { ChatSender } from '../../messaging/senders/chatSender';
import type { SuggestionsOptions } from '../../messaging/suggestions/types';
import type { ChatSuggestions } from '../../messaging/suggestions/useChatSuggestions';
import type { ButtonProps } from '../kit/Button';

export interface InputToolbarProps {
  campaignId: string;
  /** The voice that is shown and written in. */
  chatSender: ChatSender;
  /** Without it the voice is fixed. Also called when the user may no longer speak in the chosen voice. */
  onSenderChanged?: (chatSender: ChatSender) => void;
  /**
   * Never called with a blank text or one above `maxLength`; `edit` names the message that the text belongs to, unless it
   * is a new one. If its promise fails, the text is back in the input. Without it there is no send button.
   */
  onSend?: (text: string, edit?: ChatEdit) => unknown;
  /** Opens the dice pad. */
  onDice?: () => void;
  /** Given a picture as a data URL. */
  onImage?: (image: string) => void;
  onChange?: (text: string) => void;
  /** Typing is noticed only with this. */
  onTypingStart?: (text: string) => void;
  onTypingEnd?: (text: string) => void;
  /** With it the toolbar shows and ends edits of the chat's messages too. */
  onEditLastMessage?: () => void;
  /** What `useChatSuggestions` answers. */
  suggestionsProps: ChatSuggestions;
  suggestionsOptions?: SuggestionsOptions;
  hideSuggestionShortcuts?: boolean;
  /** Leaves out dice, pictures and `UnfilledNote`; help then opens in the stack of the screen itself. */
  hideChatTools?: boolean;
  hideSendButton?: boolean;
  /** In place of the plane; a text stands beside the picture. */
  sendButtonProps?: Pick<ButtonProps, 'icon' | 'iconImage' | 'children'>;
  /** Yes, when absent. */
  clearInputOnSend?: boolean;
  /** Closes the tray of voices when one was chosen; yes, when absent. */
  closeSendersOnSelect?: boolean;
  /** What the chat says to who writes, right above the input. */
  notice?: (goOnWriting: () => void) => ReactNode;
  /** Takes the focus at once, with the caret at the end. */
  autoFocus?: boolean;
  /** Letters come here from wherever the focus is. */
  takesTyping?: boolean;
  initialValue?: string;
  maxLength?: number;
}
