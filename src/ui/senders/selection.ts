import { createContext } from 'react';
import type { View } from 'react-native';
import type { ChatSender } from '../../messaging/senders/chatSender';

/** A voice was chosen: what it is and of which kind. */
export type OnSenderSelected = (sender: ChatSender['sender'], type: ChatSender['type']) => void;

export const toChosenSender = (sender: ChatSender['sender'], type: ChatSender['type']) =>
  ({ type, sender }) as ChatSender;

interface Selection {
  /** The sender code of the chosen voice; nothing for the user's own. */
  code?: string;
  /** Scrolls the tray to the chosen voice. */
  reveal: (voice: View) => void;
}
/** Without one, no voice is marked. */
export const ChosenVoice = createContext<Selection | undefined>(undefined);
