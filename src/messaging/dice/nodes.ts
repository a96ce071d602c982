import type { Comparison, Match, Value } from './values';

/** One die as it fell; the flags are its marks. */
export interface Face {
  value: number;
  reroll: boolean;
  explode: boolean;
  success: boolean;
  failure: boolean;
  critical: boolean;
  drop: boolean;
}
export type Mark = Exclude<keyof Face, 'value'>;

/** Dice with their modifiers, as in `4d6r=1dl1`. */
export interface DiceTerm {
  written: string;
  count: number;
  sides: number | 'fate';
  rerolls: (Match & { once: boolean })[];
  explode?: { match?: Match; penetrating: boolean };
  /** Kept dice are written as what falls away: all but `count`, from the other end. */
  drops: { keep: boolean; from: 'lowest' | 'highest'; count: number }[];
  sort?: 'ascending' | 'descending';
}

export type Form =
  | { type: 'Number'; value: number }
  | { type: 'Text'; value: string }
  | { type: 'Dice'; term: DiceTerm }
  | { type: 'Group' }
  | { type: 'Sign'; signs: string }
  /** Operands of one rank side by side, so that a long sum is no deep tree. */
  | { type: 'Arithmetic'; operators: string[] }
  | { type: 'Call'; name: string; written: readonly DiceNode[] }
  | { type: Comparison }
  | { type: 'SubtractFailure'; written: string; match: Match };

/** A part of an expression; evaluating it fills in the attributes and, for dice, the faces. */
export class DiceNode {
  value?: Value;
  success = false;
  subtractFailure = false;
  successes = 0;
  failures = 0;
  faces?: Face[];

  constructor(
    readonly form: Form,
    private children: readonly DiceNode[] = [],
  ) {}

  getChildCount() {
    return this.children.length;
  }

  getChild(index: number): DiceNode {
    const child = this.children[index];
    if (!child) throw new RangeError(`no child ${index}`);
    return child;
  }

  getAttribute<Name extends 'success' | 'value' | 'subtractFailure'>(name: Name): this[Name] {
    return this[name];
  }

  clearChildren() {
    this.children = [];
  }

  addChild(node: DiceNode) {
    this.children = [...this.children, node];
  }
}

/** What a roll reports in its error list. No user's text belongs in a message: it is shown inside roll markup. */
export class InterpreterError extends Error {
  constructor(
    message: string,
    readonly node?: DiceNode,
  ) {
    super(message);
  }
}
