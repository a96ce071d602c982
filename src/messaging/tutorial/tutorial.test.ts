/*
 * Walks the tutorial's script as plain data: which step follows a message or a button, how long an
 * instruction waits, and whether lines are still to be sent. Rolls are faked as an original text
 * with a marked-up result, because the step functions check the wording first and only then read
 * the number. The remaining checks hold the script against the English translations and against
 * short chat histories.
 */
import get from 'lodash/get';
import { expect, it } from 'vitest';
import shared from '../../i18n/en/shared.json';
import type { TutorialAnswer } from './answers';
import { checkIsScriptDue } from './due';
import {
  checkIsScriptedText,
  getInstructionDelay,
  getStepAfterAction,
  getStepAfterMessage,
  STEPS,
  type Step,
} from './steps';

/**
 * The "d20" in the markup must not be taken for the result: only what stands in `<diceRes>` is
 * read.
 */
const roll = (origText: string, result: string): TutorialAnswer => ({
  origText,
  text: `<diceIcon /><s /><dice>d20</dice> <b>→</b> ${result}`,
});
const rolled = (origText: string, result: number) => roll(origText, `<diceRes>${result}</diceRes>`);

// Wording outranks luck: "//d20+1//" with a 20 still has to retry. A rightly worded roll that
// failed counts as 0, and one without a number compares false, so both lead to the failure step.
// Persuasion needs more than 10, the punch at least 8. Steps with buttons, and those that pass on
// by themselves, give undefined for a message.
it.each<[string | undefined, string | undefined, TutorialAnswer]>([
  ['WELCOME', 'INTRO_BARTENDER', { character: 'tutorial-main' }],
  ['WELCOME', 'AS_CHARACTER_RETRY', {}],
  ['AS_CHARACTER_RETRY', 'AS_CHARACTER_RETRY', { character: 'tutorial-drunk' }],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_SUCCESS', rolled('//d20//', 11)],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_FAIL', rolled('// D20 //', 10)],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_FAIL', roll('//  d20//', '<diceError>full</diceError>')],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_SUCCESS', rolled('// 1d20 //', 11)],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_RETRY', rolled('//2d20//', 30)],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_RETRY', rolled('//d20+1//', 20)],
  ['INTRO_BARTENDER', 'BARTENDER_PERSUASION_RETRY', rolled('I roll //d20//', 20)],
  ['BARTENDER_PERSUASION_RETRY', 'BARTENDER_PERSUASION_RETRY', { text: '/d20/' }],
  ['DRUNK_APPEARS', 'DRUNK_PUNCH_SUCCESS', rolled('// 1d20 + 3 //', 8)],
  ['DRUNK_PUNCH_RETRY', 'DRUNK_PUNCH_FAIL', rolled('//D20+0//', 7)],
  ['DRUNK_APPEARS', 'DRUNK_PUNCH_FAIL', rolled('//d20+1//', Number.NaN)],
  ['DRUNK_APPEARS', 'DRUNK_PUNCH_RETRY', rolled('// d20 + 12 //', 20)],
  ['DRUNK_APPEARS', 'DRUNK_PUNCH_RETRY', rolled('// d20 - 1 //', 12)],
  ['DRUNK_APPEARS', 'DRUNK_PUNCH_RETRY', roll('// d20 + :str-mod: //', '<diceError>?</diceError>')],
  ['CHECK_SHEET', undefined, {}],
  ['END', undefined, {}],
  ['DRUNK_PUNCH_FAIL', undefined, rolled('//d20//', 20)],
  [undefined, undefined, {}],
])('a message leads from %s to %s', (current, next, message) => {
  expect(getStepAfterMessage(current, message)).toBe(next);
});

// Null and undefined differ here: END offers FINISH but has no next step, so null ends the
// tutorial, while undefined means that the button does not belong to the current step.
it('goes on by a button only where the step offers it', () => {
  expect(getStepAfterAction('CHECK_SHEET', 'NEXT')).toBe('DRUNK_APPEARS');
  expect(getStepAfterAction('END', 'FINISH')).toBeNull();
  expect(getStepAfterAction('END', 'NEXT')).toBeUndefined();
  expect(getStepAfterAction('WELCOME', 'NEXT')).toBeUndefined();
  expect(getStepAfterAction(null, 'FINISH')).toBeUndefined();
});

// Two messages give 2 * (2 + 1) = 6 delays, here 12 seconds, and three give 8, so 16. WELCOME has
// three messages too, but like the retries it waits a single millisecond. Steps without an
// instruction are left out.
it('shows instructions after their messages, and at once to those who try again', () => {
  const seconds = Object.values(STEPS)
    .filter(step => step.instruction)
    .map(step => [step.key, getInstructionDelay(step) / 1000]);
  expect(Object.fromEntries(seconds)).toEqual({
    WELCOME: 0.001,
    AS_CHARACTER_RETRY: 0.001,
    INTRO_BARTENDER: 12,
    BARTENDER_PERSUASION_RETRY: 0.001,
    CHECK_SHEET: 12,
    DRUNK_APPEARS: 16,
    DRUNK_PUNCH_RETRY: 0.001,
    END: 12,
  });
});

// The JSON has no "shared:" prefix, so it is cut off before the lookup. Comparing the list of
// missing keys with an empty one makes a failure name them.
it('has a text for each key, and translates no other', () => {
  const keys = Object.values(STEPS).flatMap(({ messages, instruction }) => [
    ...messages.map(({ text }) => text),
    ...(instruction ? [instruction] : []),
  ]);
  const missing = keys.filter(key => typeof get(shared, key.replace('shared:', '')) !== 'string');
  expect(missing).toEqual([]);
  expect(checkIsScriptedText('shared:tutorial.end.bot')).toBe(true);
  expect(checkIsScriptedText('shared:common.ok')).toBe(false);
});

// The newest line of the bot decides. With "me welcome.gm" the last line of WELCOME has come and
// the player has answered since, so more is due. At CHECK_SHEET the same order waits, as only a
// button leads on. A chat with messages but none of the bot's is never due, an empty one is.
it.each<[isDue: boolean, step: string, newestFirst: string]>([
  [true, 'WELCOME', ''],
  [true, 'WELCOME', 'welcome.bot2 welcome.bot1'],
  [false, 'WELCOME', 'welcome.gm welcome.bot2'],
  [true, 'WELCOME', 'me welcome.gm'],
  [true, 'AS_CHARACTER_RETRY', 'me welcome.gm'],
  [false, 'AS_CHARACTER_RETRY', 'asCharacterRetry.bot me'],
  [true, 'CHECK_SHEET', 'bartenderPersuasionFail.gm me'],
  [false, 'CHECK_SHEET', 'me checkSheet.bot'],
  [false, 'END', 'me me me'],
])('says %s that more is due at %s after "%s"', (isDue, step, newestFirst) => {
  // An empty string splits into one empty word, which the filter drops to give an empty chat. The
  // bot's id written here has to equal `ZUND_BOT_USER_ID`, else its lines would count as a
  // player's.
  const messages = newestFirst
    .split(' ')
    .filter(Boolean)
    .map(text => (text === 'me' ? { player: 'me' } : { player: 'dedavuv', text: `shared:tutorial.${text}` }));
  expect(checkIsScriptDue(STEPS[step] as Step, messages)).toBe(isDue);
});
