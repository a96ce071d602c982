import { type RefObject, useCallback, useLayoutEffect } from 'react';
import type { TextInput } from 'react-native';

interface Options {
  isOn: boolean;
  text?: string;
  lineHeight: number;
  /** Above and below the lines. */
  padding: number;
  maximum?: number;
}

const fitRows = (area: HTMLTextAreaElement, { text, lineHeight, padding, maximum = Infinity }: Options) => {
  const lines = Math.round((area.scrollHeight - padding) / lineHeight);
  area.rows = text ? Math.max(area.rows, Math.min(lines, maximum), 1) : 1;
};

/**
 * A browser's text area does not grow by itself. This one grows with its text and keeps its height until the text is
 * gone, so that nothing jumps while one writes. Answers what measures it again after a change of its width.
 */
export const useGrowingRows = (
  inputRef: RefObject<TextInput | null>,
  { isOn, text, lineHeight, padding, maximum }: Options,
) => {
  const measure = useCallback(() => {
    const area = inputRef.current as HTMLTextAreaElement | null;
    if (isOn && area) fitRows(area, { isOn, text, lineHeight, padding, maximum });
  }, [inputRef, isOn, text, lineHeight, padding, maximum]);
  useLayoutEffect(measure, [measure]);
  return measure;
};
