import type { Ref } from 'react';
import type { DrawnState, ListView, MessagesLogic } from './logic';

/** How the user wants this chat's messages to look. */
export interface ChatSettings {
  disableTextFormatting: boolean;
  showRollResult: boolean;
  hidePlayerNameOnChat: boolean;
}

type Calls = MessagesLogic['calls'];

/** What draws the rows. */
export interface ListViewProps extends DrawnState, Calls {
  chatSettings: ChatSettings;
  ref?: Ref<ListView>;
}
