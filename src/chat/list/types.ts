/*
 * Joins what is drawn and the calls of the messages logic into the props of a list view.
 */
import type { Ref } from 'react';
import type { ChatSettings } from '../message';
import type { DrawnState, ListView, MessagesLogic } from './logic';

type Calls = MessagesLogic['calls'];

/** What draws the rows. */
export interface ListViewProps extends DrawnState, Calls {
  chatSettings: ChatSettings;
  ref?: Ref<ListView>;
}
