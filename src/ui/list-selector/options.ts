import sortBy from 'lodash/sortBy';
import type { ReactNode } from 'react';
import { holdsText } from '../../core/letters';

export type OptionKey = string | number;

export interface ListOption {
  /** What is selected; unique within the list. */
  key: OptionKey;
  /** Shown, searched and sorted by. */
  title?: string;
  /** Searched too, but not shown. */
  words?: string;
  description?: string;
  /** Of the title, when it is not the app's. */
  language?: string;
  disabled?: boolean;
  /** A form field leaves it out of its list. */
  ignore?: boolean;
  /** Has a pencil when the list has a screen to edit options with. */
  editable?: boolean;
  /** Drawn at the row's right in place of the pencil. */
  right?: () => ReactNode;
  /** Drawn in place of the title. */
  TitleComponent?: () => ReactNode;
  /** Drawn below the row: buttons that are `besideOption`. */
  Below?: () => ReactNode;
}

/** Stands for a choice that was taken back; never a key. */
export const CLEAR = '#CLEAR#';

/** One key, or several in the order in which they were chosen. */
export type Selection = OptionKey | OptionKey[];

export const toKeys = (selection: Selection | null | undefined): OptionKey[] => {
  if (Array.isArray(selection)) return selection;
  return selection === undefined || selection === null || selection === CLEAR ? [] : [selection];
};

export const sortByTitle = (options: readonly ListOption[] = []) => sortBy(options, 'title');

/** The options whose title or further words hold the text anywhere, in the order of their titles. */
export const onSearchData = (text = '', options: readonly ListOption[] = [], searchRequired = false) => {
  if (!text && searchRequired) return [];
  const checkIsFound = ({ title, words = '' }: ListOption) =>
    !title || holdsText(title, text) || holdsText(words, text);
  return sortByTitle(options.filter(checkIsFound));
};
