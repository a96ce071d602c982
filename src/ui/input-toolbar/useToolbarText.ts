import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';

interface Options {
  initialValue: string;
  autoFocus: boolean;
  /** Hears of every text, whoever wrote it, and of every move of the caret. */
  onState: (text: string, caret: number) => void;
  onChange?: (text: string) => void;
}

const at = (caret: number) => ({ start: caret, end: caret });

/** The text that is being written and its caret. Handlers that run between two drawings read `latest`. */
export const useToolbarText = ({ initialValue, autoFocus, onState, onChange }: Options) => {
  const inputRef = useRef<TextInput>(null);
  const [text, setText] = useState(initialValue);
  const latest = useRef({ text: initialValue, caret: initialValue.length });
  /** Where the caret is put; the field is free again as soon as it has reported a place. */
  const [selection, setSelection] = useState(autoFocus ? at(initialValue.length) : undefined);

  const write = (next: string, caret: number) => {
    latest.current = { text: next, caret };
    onState(next, caret);
    setText(next);
    onChange?.(next);
  };

  const focusAt = (caret: number) => {
    setSelection(at(caret));
    inputRef.current?.focus();
  };

  return {
    text,
    latest,
    inputRef,
    selection,
    write,
    focusAt,
    moveCaret: (caret: number) => {
      latest.current.caret = caret;
      setSelection(undefined);
      onState(latest.current.text, caret);
    },
    /** Types a marker at the caret, unless it stands there already. */
    insertMarker: (marker: string) => {
      const { text: current, caret } = latest.current;
      const before = current.slice(0, caret);
      const start = before.endsWith(marker) ? before : before + marker;
      if (start !== before) write(start + current.slice(caret), start.length);
      focusAt(start.length);
    },
  };
};
