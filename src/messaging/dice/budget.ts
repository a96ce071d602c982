import { InterpreterError } from './nodes';

/** Parentheses and calls inside each other; each level costs a few frames of a phone's small stack. */
export const MAX_DEPTH = 50;
/** Longest text that a function may put together. */
export const MAX_TEXT = 4096;
/** A die whose every face is to be rerolled would never rest. */
export const MAX_REROLLS = 100;
export const MAX_ERRORS = 10;
/** Of one dice term, as in `4d6r1kh3`. */
export const MAX_MODIFIERS = 20;
/** Steps that even the shortest roll costs: its markup is longer than itself. */
const ROLL_STEPS = 50;

/**
 * What the rolls that share it may cost together: a message, a formula or the recalculation of a sheet.
 * A step is a character read or joined, or a part of an expression evaluated.
 */
export class Budget {
  constructor(
    private steps = 20_000,
    private dice = 1_000,
  ) {}

  /** For work already done outside a roll: the next roll reports what is missing. */
  charge(steps: number) {
    this.steps -= steps;
  }

  spendRoll(expression: string) {
    this.spend(ROLL_STEPS + expression.length);
  }

  spend(steps: number) {
    this.charge(steps);
    if (this.steps < 0) throw new InterpreterError('The roll is too long');
  }

  spendDie() {
    this.dice -= 1;
    if (this.dice < 0) throw new InterpreterError('Too many dice');
  }

  /** Less after every roll in which chance had a part. */
  get diceLeft() {
    return this.dice;
  }

  get isSpent() {
    return this.steps < 0;
  }
}
