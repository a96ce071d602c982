import { DICE_ROLL_REGEX } from '../../messaging/text/markers';

/** Dice, or a sheet's field that something is added to: as words they would hardly be meant. */
const FORMULA = /\b\d{0,9}d\d+\b|:[^:\s/]+:\s*[-+*/]|[-+*/]\s*:[^:\s/]+:/i;
/** Its second slashes are still to come. */
const BEGUN_ROLL = /(?<!https?:)\/\/.*$/;

/**
 * Whether a text has what is meant as a roll, but would stay as it is written: "begun" if only the slashes after it are
 * missing, as in every roll that is being typed.
 */
export const findLackingSlashes = (text: string) => {
  const unrolled = text.replace(DICE_ROLL_REGEX, ' ');
  const words = unrolled.replace(BEGUN_ROLL, '');
  if (FORMULA.test(words)) return 'all';
  return /[\d:]/.test(unrolled.slice(words.length)) ? 'begun' : undefined;
};
