import type { TextInputProps } from 'react-native';
import { isWeb } from '../../core/env';
import { isWritingWord } from '../kit/keys';

/** What the keys of a hardware keyboard do; each answers false when it has nothing to do. */
export interface InputCommands {
  submit(): boolean;
  selectPrevious(): boolean;
  selectNext(): boolean;
  /** Inserts the selected suggestion, if the user has gone to it or begun its name. */
  confirm(key: 'Enter' | 'Tab'): boolean;
  /** Closes the suggestions, else gives up the edit. */
  dismiss(): boolean;
  editLast(): boolean;
}

type KeyEvent = Pick<KeyboardEvent, 'key' | 'shiftKey' | 'altKey' | 'ctrlKey' | 'metaKey' | 'isComposing'> & {
  keyCode?: number;
};

/** On a touch keyboard Enter breaks the line: there is no other key for that. */
const hasTouchKeyboard = () => globalThis.matchMedia?.('(hover: none) and (pointer: coarse)').matches;

const COMMANDS: Record<string, (commands: InputCommands) => boolean> = {
  Enter: ({ confirm, submit }) => !hasTouchKeyboard() && (confirm('Enter') || submit()),
  Tab: ({ confirm }) => confirm('Tab'),
  Escape: ({ dismiss }) => dismiss(),
  ArrowUp: ({ selectPrevious, editLast }) => selectPrevious() || editLast(),
  ArrowDown: ({ selectNext }) => selectNext(),
};

/** Whether the key was used, so that it does nothing else. */
const runKey = (event: KeyEvent, commands: InputCommands) => {
  if (event.shiftKey || event.altKey || event.ctrlKey || event.metaKey || isWritingWord(event)) return false;
  return Object.hasOwn(COMMANDS, event.key) && !!COMMANDS[event.key]?.(commands);
};

export const bindKeys = (commands: InputCommands): Pick<TextInputProps, 'onKeyPress'> =>
  isWeb
    ? {
        onKeyPress: event => {
          if (runKey(event.nativeEvent as unknown as KeyEvent, commands)) event.preventDefault();
        },
      }
    : {};

/** For the buttons around the text, whose keys go up to the toolbar; those of the text do not. */
export const bindEscape = (dismiss: () => boolean): object => ({
  onKeyDown: (event: KeyboardEvent) => {
    if (event.key === 'Escape' && dismiss()) event.preventDefault();
  },
});
