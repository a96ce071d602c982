/*
 * Turns a field's current key or keys into the text of their titles. Text from
 * `getSelectedOptions` takes precedence once it has arrived; until then the titles are looked up
 * in `options`, and without those the text is empty.
 */
import { useState } from 'react';
import { useAsyncEffect } from '../../core/hooks';
import { logger } from '../../core/logger';
import { type ListOption, type Selection, toKeys } from './options';

const SEPARATOR = ', ';

type Found = ListOption | readonly (ListOption | undefined)[] | null | undefined;

export interface TitleSources {
  options?: readonly ListOption[];
  /** Finds the options of the current key or keys when there is no list at hand. */
  getSelectedOptions?: (selection: Selection) => Promise<Found>;
  multi?: boolean;
  multiSeparator?: string;
}

/**
 * An unknown key keeps its place as an empty title: keys 1 and 2, with only 1 known as "Elf", give
 * "Elf, ".
 */
const findTitles = (keys: Selection, options: readonly ListOption[], separator: string) =>
  toKeys(keys)
    .map(key => options.find(option => option.key === key)?.title ?? '')
    .join(separator);

/**
 * `flat` evens out the shapes: a single option becomes a list of one, a list is opened up, and
 * null ends as an empty string.
 */
const joinTitles = (found: Found) =>
  [found ?? []]
    .flat()
    .map(option => option?.title ?? '')
    .join(SEPARATOR);

/** What the field shows for its current key or keys. */
export const useSelectedTitles = (
  current: Selection | null | undefined,
  { options, getSelectedOptions, multi, multiSeparator = SEPARATOR }: TitleSources,
) => {
  const [found, setFound] = useState<string>();
  useAsyncEffect(
    async isShown => {
      if (!getSelectedOptions || current === undefined || current === null) return;
      try {
        // With `multi` the function gets an array even for a single key, so 5 is passed as [5].
        const answer = await getSelectedOptions(multi ? toKeys(current) : current);
        if (isShown.current) setFound(joinTitles(answer));
      } catch (error) {
        logger.info('titles of selected options', error);
      }
    },
    [getSelectedOptions, current, multi],
  );

  if (current === undefined || current === null) return '';
  return found ?? (options ? findTitles(current, options, multiSeparator) : '');
};
