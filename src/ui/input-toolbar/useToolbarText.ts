import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { isAndroid, isMobile, isWeb } from '../../core/env';
import {
  addRollEnd,
  dropEmptyRoll,
  dropSpareRollEnd,
  endsWithRollEnd,
} from '../../messaging/suggestions/rollEnd';
import { SLASHES_CHAR } from '../../messaging/text/markers';
import { afterPaint } from '../afterPaint';
import { writeAsTyped } from './writeAsTyped';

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

  /** Whether the text ends with slashes that nobody has typed. */
  const hasGivenEnd = useRef(false);

  /** What stood there before a button typed a marker to open its list; only until the next change. */
  const opened = useRef<{ before: string; caret: number }>(undefined);

  const write = (written: string, caret: number) => {
    opened.current = undefined;
    const next = hasGivenEnd.current ? dropSpareRollEnd(written) : written;
    hasGivenEnd.current &&= next === written && endsWithRollEnd(next);
    latest.current = { text: next, caret };
    onState(next, caret);
    setText(next);
    onChange?.(next);
  };

  const cancelPlacing = useRef<() => void>(undefined);
  const putCaret = (caret: number) => {
    const place = () => setSelection(at(caret));
    cancelPlacing.current?.();
    // Android moves the caret first and then draws the text: in the old one the place may not exist yet.
    if (isAndroid) cancelPlacing.current = afterPaint(place);
    else place();
  };

  const keepHistory = () => {
    if (isWeb) writeAsTyped(inputRef.current as unknown as HTMLTextAreaElement, latest.current.text);
  };

  /** What the user has typed; whether it is new. The field tells of the text before it tells of the caret. */
  const type = (typed: string) => {
    // What was written as if typed is known.
    if (typed === latest.current.text) return false;
    cancelPlacing.current?.();
    const { text: before, caret } = latest.current;
    write(typed, caret);
    const { length } = latest.current.text;
    if (length < typed.length) keepHistory();
    // Phones keep the caret as far from the end of the text as it was, and a dropped end has brought that nearer.
    if (isMobile && length < typed.length) putCaret(Math.min(caret + typed.length - before.length, length));
    return true;
  };

  const focusAt = (caret: number) => {
    putCaret(caret);
    inputRef.current?.focus();
  };

  /** Writes a command that ends at the caret. */
  const insert = (start: string, rest: string) => {
    const next = addRollEnd(start, rest);
    hasGivenEnd.current ||= next !== start + rest;
    write(next, start.length);
    keepHistory();
    focusAt(start.length);
  };

  return {
    text,
    latest,
    inputRef,
    selection,
    write,
    type,
    focusAt,
    insert,
    moveCaret: (caret: number) => {
      latest.current.caret = caret;
      setSelection(undefined);
      onState(latest.current.text, caret);
    },
    /** Types a marker at the caret, unless it stands there already. */
    insertMarker: (marker: string) => {
      const { text: current, caret } = latest.current;
      const before = current.slice(0, caret);
      if (before.endsWith(marker)) return focusAt(caret);
      insert(before + marker, current.slice(caret));
      if (!marker.startsWith(SLASHES_CHAR)) opened.current = { before: current, caret };
    },
    /** For who leaves the list without a choice: a roll with a marker alone in it can't be read. */
    dropOpenedMarker: () => {
      if (!opened.current) return;
      const { before, caret } = opened.current;
      write(before, caret);
      putCaret(caret);
    },
    /** For who sends: a roll that a button has begun and nobody has filled would go out as a failed one. */
    dropBegunRoll: () => {
      const next = hasGivenEnd.current ? dropEmptyRoll(latest.current.text) : latest.current.text;
      if (next === latest.current.text) return;
      write(next, next.length);
      putCaret(next.length);
    },
  };
};
