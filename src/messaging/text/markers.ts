export const MACRO_CHAR = '#';
export const ATTRIBUTE_CHAR = ':';
export const FUNCTION_CHAR = '&';
export const MENTION_CHAR = '@';
export const SLASHES_CHAR = '//';

/*
 * The patterns with the flag "g" find every occurrence. They keep their place between calls of `test` and `exec`:
 * use `search`, `match`, `matchAll` or `replace`.
 */
export const MACROS_REGEX = /#[^#\s]+#/g;
/** No name holds a slash: the colon of "Hit://d20+:str://" would else take the one that begins the reference. */
export const ATTRIBUTES_REGEX = /:[^:\s/]+:/g;
/**
 * The slashes of a web link neither begin nor end a roll, else all between two links of a line would be rolled. Other
 * colons do no harm: "Hit://d20//".
 */
export const DICE_ROLL_REGEX = /(?<!https?:)\/\/((?:https?:\/\/|(?!https?:\/\/).)*?)\/\//gi;
/** Without a bound on the count, a long number would be searched again from each of its digits. */
export const DICE_SIMPLE_REGEX = /(\d{0,9})d[\df]+/gi;

/**
 * A signed whole number after an operator: the "+ -2" that a negative modifier leaves. One operator character is
 * enough, as a run of them would be searched again from each of its characters. A fraction, an exponent or dice after
 * the sign are left to the parser.
 */
export const NUM_WITH_SIGNIFIER_REGEX = /([+,\-./%*]\s?)([+-]\d+)(?![\d.e]|\s*d)/gi;

export const RESULT_REGEX = /<diceRes>(.+?)<\/diceRes>/;
export const RESULT_ERROR_REGEX = /<diceError>(.+?)<\/diceError>/;

/** Stands for a syntax error, which is found before any die falls. */
export const UNREADABLE_ROLL = 'Invalid dice roll';

const has = (text: string | null | undefined, pattern: RegExp) => !!text && text.search(pattern) >= 0;

export const haveMacros = (text?: string | null) => has(text, MACROS_REGEX);
export const haveAttributes = (text?: string | null) => has(text, ATTRIBUTES_REGEX);
export const haveRolls = (text?: string | null) => has(text, DICE_ROLL_REGEX);

/** Whether nothing could be read of the rolls of a message, so that it holds no dice. Other errors may hang on how dice fell. */
export const haveOnlyUnreadableRolls = (text?: string | null) => {
  const rest = text?.replaceAll(`<diceError>${UNREADABLE_ROLL}</diceError>`, '');
  return rest !== text && !has(rest, /<dice(?:Res|Error)>/);
};
