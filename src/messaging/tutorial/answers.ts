/** Where a message of the user leads. */
import { RESULT_REGEX } from '../text/markers';
import { CHARACTERS } from './characters';

export interface TutorialAnswer {
  character?: string | null;
  /** With the markup of its rolls. */
  text?: string | null;
  /** As it was sent; only a message with a roll has it. */
  origText?: string | null;
}

const PLAIN_D20 = /^\/\/\s*1?d20\s*\/\/$/i;
const D20_PLUS_DIGIT = /^\/\/\s*1?d20\s*\+\s*\d\s*\/\/$/i;

/** 0 for a roll that failed; not a number for a result that begins with none. */
export const getMessageRollResult = ({ text }: TutorialAnswer) =>
  Number.parseInt(RESULT_REGEX.exec(text ?? '')?.[1] ?? '0', 10);

export const welcomeGetNextStep = ({ character }: TutorialAnswer) =>
  character === CHARACTERS.MAIN.key ? 'INTRO_BARTENDER' : 'AS_CHARACTER_RETRY';

export const bartenderPersuasionGetNextStep = (message: TutorialAnswer) => {
  if (!PLAIN_D20.test(message.origText ?? '')) return 'BARTENDER_PERSUASION_RETRY';
  return getMessageRollResult(message) > 10 ? 'BARTENDER_PERSUASION_SUCCESS' : 'BARTENDER_PERSUASION_FAIL';
};

export const drunkPunchGetNextStep = (message: TutorialAnswer) => {
  if (!D20_PLUS_DIGIT.test(message.origText ?? '')) return 'DRUNK_PUNCH_RETRY';
  return getMessageRollResult(message) >= 8 ? 'DRUNK_PUNCH_SUCCESS' : 'DRUNK_PUNCH_FAIL';
};
