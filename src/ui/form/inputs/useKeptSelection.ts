import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { TextInput, TextInputProps } from 'react-native';
import { isWeb } from '../../../core/env';

type Handlers = Pick<TextInputProps, 'onChangeText' | 'onSelectionChange'>;

const selectAll = (field: TextInput, { length }: string) => {
  if (isWeb) (field as unknown as HTMLInputElement).setSelectionRange(0, length);
  else field.setSelection(0, length);
};

/**
 * Another text may come while the user is in the field, as when somebody else saves the same value. Where all was selected,
 * or nothing stood there, all of it is: what is typed next is meant to replace it, and would else be written behind it.
 */
export const useKeptSelection = (
  inputRef: RefObject<TextInput | null>,
  text: string,
  { onChangeText, onSelectionChange }: Handlers,
): Handlers => {
  const shown = useRef(text);
  const isTyped = useRef(false);
  const isAllSelected = useRef(false);
  const note = (start: number | null, end: number | null) => {
    isAllSelected.current = start === 0 && end === shown.current.length;
  };
  if (isWeb && inputRef.current && text !== shown.current) {
    // The last moment before the browser forgets it. React tells of no selection in a field that had the focus from the start.
    const { selectionStart, selectionEnd } = inputRef.current as unknown as HTMLInputElement;
    note(selectionStart, selectionEnd);
  }
  useLayoutEffect(() => {
    const field = inputRef.current;
    if (text !== shown.current && !isTyped.current && isAllSelected.current && field?.isFocused()) {
      selectAll(field, text);
    }
    shown.current = text;
    isTyped.current = false;
  }, [inputRef, text]);
  return {
    onChangeText: typed => {
      isTyped.current = true;
      onChangeText?.(typed);
    },
    onSelectionChange: event => {
      const { start, end } = event.nativeEvent.selection;
      note(start, end);
      onSelectionChange?.(event);
    },
  };
};
