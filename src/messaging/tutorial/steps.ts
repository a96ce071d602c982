import mapValues from 'lodash/mapValues';
import { CHAT_NARRATOR, TUTORIAL_MESSAGE_DELAY_MS } from '../../core/constants';
import type { TextKey } from '../../i18n/keys';
import type { Maybe } from '../permissions/roles';
import {
  bartenderPersuasionGetNextStep,
  drunkPunchGetNextStep,
  type TutorialAnswer,
  welcomeGetNextStep,
} from './answers';
import { CHARACTERS } from './characters';

/** The buttons of the instruction bar. */
export const STEP_ACTIONS = { NEXT: 'NEXT', FINISH: 'FINISH' } as const;
export type StepAction = keyof typeof STEP_ACTIONS;

type StepKey =
  | 'WELCOME'
  | 'AS_CHARACTER_RETRY'
  | 'INTRO_BARTENDER'
  | 'BARTENDER_PERSUASION_RETRY'
  | 'BARTENDER_PERSUASION_SUCCESS'
  | 'BARTENDER_PERSUASION_FAIL'
  | 'CHECK_SHEET'
  | 'DRUNK_APPEARS'
  | 'DRUNK_PUNCH_RETRY'
  | 'DRUNK_PUNCH_SUCCESS'
  | 'DRUNK_PUNCH_FAIL'
  | 'END';

interface ScriptedMessage {
  text: TextKey;
  /** A sender code; the bot speaks as itself without one. */
  character?: string;
}

export interface Step {
  /** Stands in the campaign while the step is current. */
  key: string;
  messages: readonly ScriptedMessage[];
  instruction?: TextKey;
  instructionParams?: Readonly<Record<string, string>>;
  /** A step with buttons waits for one of them, any other for a message. */
  actions?: readonly StepAction[];
  getNextStep?: (message: TutorialAnswer) => StepKey;
  /** The step passes on at once. */
  getContinueStep?: () => StepKey;
}

const BARTENDER = CHARACTERS.BARTENDER.key;
const DRUNK = CHARACTERS.DRUNK.key;

const punch = {
  instruction: 'shared:tutorial.drunkAppears.instruction',
  instructionParams: { roll: '<code>// d20 + :str-mod: //</code>' },
  getNextStep: drunkPunchGetNextStep,
} satisfies Partial<Step>;

const script: Record<StepKey, Omit<Step, 'key'>> = {
  WELCOME: {
    messages: [
      { text: 'shared:tutorial.welcome.bot1' },
      { text: 'shared:tutorial.welcome.bot2' },
      { text: 'shared:tutorial.welcome.gm', character: CHAT_NARRATOR },
    ],
    instruction: 'shared:tutorial.welcome.instruction',
    getNextStep: welcomeGetNextStep,
  },
  AS_CHARACTER_RETRY: {
    messages: [{ text: 'shared:tutorial.asCharacterRetry.bot' }],
    instruction: 'shared:tutorial.welcome.instruction',
    getNextStep: welcomeGetNextStep,
  },
  INTRO_BARTENDER: {
    messages: [
      { text: 'shared:tutorial.introBartender.bartender', character: BARTENDER },
      { text: 'shared:tutorial.introBartender.gm', character: CHAT_NARRATOR },
    ],
    instruction: 'shared:tutorial.introBartender.instruction',
    getNextStep: bartenderPersuasionGetNextStep,
  },
  BARTENDER_PERSUASION_RETRY: {
    messages: [{ text: 'shared:tutorial.retry.bot' }],
    instruction: 'shared:tutorial.introBartender.instruction',
    getNextStep: bartenderPersuasionGetNextStep,
  },
  BARTENDER_PERSUASION_SUCCESS: {
    messages: [{ text: 'shared:tutorial.bartenderPersuasionSuccess.gm', character: CHAT_NARRATOR }],
    getContinueStep: () => 'CHECK_SHEET',
  },
  BARTENDER_PERSUASION_FAIL: {
    messages: [{ text: 'shared:tutorial.bartenderPersuasionFail.gm', character: CHAT_NARRATOR }],
    getContinueStep: () => 'CHECK_SHEET',
  },
  CHECK_SHEET: {
    messages: [
      { text: 'shared:tutorial.checkSheet.bartender', character: BARTENDER },
      { text: 'shared:tutorial.checkSheet.bot' },
    ],
    instruction: 'shared:tutorial.checkSheet.instruction',
    actions: [STEP_ACTIONS.NEXT],
    getNextStep: () => 'DRUNK_APPEARS',
  },
  DRUNK_APPEARS: {
    messages: [
      { text: 'shared:tutorial.drunkAppears.gm1', character: CHAT_NARRATOR },
      { text: 'shared:tutorial.drunkAppears.drunk', character: DRUNK },
      { text: 'shared:tutorial.drunkAppears.gm2', character: CHAT_NARRATOR },
    ],
    ...punch,
  },
  DRUNK_PUNCH_RETRY: { messages: [{ text: 'shared:tutorial.retry.bot' }], ...punch },
  DRUNK_PUNCH_SUCCESS: {
    messages: [{ text: 'shared:tutorial.drunkPunchSuccess.gm', character: CHAT_NARRATOR }],
    getContinueStep: () => 'END',
  },
  DRUNK_PUNCH_FAIL: {
    messages: [{ text: 'shared:tutorial.drunkPunchFail.gm', character: CHAT_NARRATOR }],
    getContinueStep: () => 'END',
  },
  END: {
    messages: [
      { text: 'shared:tutorial.end.bot' },
      { text: 'shared:tutorial.end.bartender', character: BARTENDER },
    ],
    instruction: 'shared:tutorial.end.instruction',
    actions: [STEP_ACTIONS.FINISH],
  },
};

/** The whole script, in the order in which a user meets it. */
export const STEPS: Readonly<Record<string, Step>> = mapValues(script, (step, key) => ({ ...step, key }));

/** Nothing while the current step waits for a button or passes on by itself. */
export const getStepAfterMessage = (current: Maybe<string>, message: TutorialAnswer) => {
  const step = STEPS[current ?? ''];
  return step?.actions ? undefined : step?.getNextStep?.(message);
};

/** Null where the button ends the tutorial; nothing where the current step has no such button. */
export const getStepAfterAction = (current: Maybe<string>, action: string) => {
  const step = STEPS[current ?? ''];
  return step?.actions?.some(offered => offered === action) ? (step.getNextStep?.({}) ?? null) : undefined;
};

/**
 * Leaves the step's messages time to arrive, and those of the step that passed on to it. Whoever has to try again is told to
 * follow the instruction, so there it must stand.
 */
export const getInstructionDelay = ({ key, messages }: Step) =>
  key === 'WELCOME' || key.endsWith('_RETRY') ? 1 : 2 * (messages.length + 1) * TUTORIAL_MESSAGE_DELAY_MS;

const scriptedTexts = new Set<string | undefined>(
  Object.values(script).flatMap(({ messages }) => messages.map(({ text }) => text)),
);

/** Tells the script's translation keys from what users write: only those may be translated. */
export const checkIsScriptedText = (text: string | undefined): text is TextKey => scriptedTexts.has(text);
