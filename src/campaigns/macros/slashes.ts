import { DICE_ROLL_REGEX } from '../../messaging/text/markers';

/** Dice, or a sheet's field that something is added to: as words they would hardly be meant. */
const FORMULA = /\b\d{0,9}d\d+\b|:[^:\s/]+:\s*[-+*/]|[-+*/]\s*:[^:\s/]+:/i;
/** Its second slashes are still to come. */
const BEGUN_ROLL = /(?<!https?:)\/\/.*$/;

/** Whether a text has what is meant as a roll, but would stay as it is written. */
export const checkLacksSlashes = (text: string) =>
  FORMULA.test(text.replace(DICE_ROLL_REGEX, ' ').replace(BEGUN_ROLL, ''));
