/*
 * Works out the value of a parsed dice expression and writes values, faces and success counts back
 * onto its nodes. `evaluate` is the way in: it hands a node without a value to `compute`, which
 * chooses by the kind of form and calls `evaluate` again for the children. Comparisons read what a
 * child holds after its evaluation, so the child must come first. Functions receive the
 * interpreter itself and decide which arguments to evaluate. Nodes, dice and texts are all charged
 * to the one budget given at construction.
 */
import { type Budget, MAX_ERRORS, MAX_TEXT } from './budget';
import { DiceNode, InterpreterError } from './nodes';
import { drawFace, type RandomSource } from './random';
import { type DiceLimits, isCounted, rollDice } from './rollDice';
import { matches, order, TESTS, toNumber, type Value } from './values';

/** A function of the dice language. The call's children are its arguments, not yet evaluated. */
export type DiceFunction = (interpreter: Interpreter, call: DiceNode, errors: InterpreterError[]) => Value;

/** Functions by the name under which an expression calls them. A map, since it holds no inherited names. */
export type FunctionDefinitionList = ReadonlyMap<string, DiceFunction>;

/**
 * The default covers "+" as well as an undefined operator, which the type of an array access
 * permits.
 */
const apply = (operator: string | undefined, a: number, b: number) => {
  switch (operator) {
    case '-':
      return a - b;
    case '*':
      return a * b;
    case '/':
      return a / b;
    case '%':
      return a % b;
    default:
      return a + b;
  }
};

/** Evaluates the tree of one roll. */
export class Interpreter {
  /**
   * Holds nodes, not values: whoever reads a name back gets the same node, and so the same dice
   * instead of a new roll.
   */
  private readonly memory = new Map<string, DiceNode>();

  constructor(
    private readonly functions: FunctionDefinitionList,
    private readonly limits: DiceLimits,
    private readonly random: RandomSource,
    private readonly budget: Budget,
  ) {}

  /** The node's value. A node evaluated once keeps it, and its dice. */
  evaluate(node: DiceNode, errors: InterpreterError[]): Value {
    // Only undefined means "not yet evaluated"; 0, an empty text and NaN are kept like other
    // values. If `compute` throws, the node stays without a value.
    if (node.value === undefined) {
      this.budget.spend(1);
      node.value = this.compute(node, errors);
    }
    return node.value;
  }

  countFailures(node: DiceNode, subtractFailure: boolean, errors: InterpreterError[]): number {
    // The counters on a node are filled in by its evaluation, so reading them before this call
    // would give 0.
    this.evaluate(node, errors);
    return subtractFailure ? node.failures : 0;
  }

  countSuccesses(
    node: DiceNode,
    subtractFailure: boolean,
    failures: number,
    errors: InterpreterError[],
  ): number {
    this.evaluate(node, errors);
    return subtractFailure ? node.successes - failures : node.successes;
  }

  setMemory(name: string, node: DiceNode) {
    this.memory.set(name, node);
  }

  getMemory(name: string): DiceNode | undefined {
    return this.memory.get(name);
  }

  /** A whole number from 1 to `sides`. */
  draw(sides: number): number {
    this.budget.spendDie();
    return drawFace(this.random, sides);
  }

  /** Every text that a function reads or makes passes here, so that none can grow without end. */
  text(...values: Value[]): string {
    const text = values.join('');
    // A text of exactly MAX_TEXT characters still passes; its length is charged only after this
    // check.
    if (text.length > MAX_TEXT) throw new InterpreterError('The text is too long');
    this.budget.spend(text.length);
    return text;
  }

  private compute(node: DiceNode, errors: InterpreterError[]): Value {
    const { form } = node;
    switch (form.type) {
      case 'Number':
      case 'Text':
        return form.value;
      case 'Dice': {
        // Drawing through `this.draw` charges rerolled and exploded dice to the budget too, not
        // just the ones the term names.
        node.faces = rollDice(form.term, this.limits, sides => this.draw(sides));
        let sum = 0;
        for (const face of node.faces) if (isCounted(face)) sum += face.value;
        return sum;
      }
      case 'Group':
        return this.evaluate(node.getChild(0), errors);
      case 'Sign': {
        const value = toNumber(this.evaluate(node.getChild(0), errors));
        // Only an odd number of minus signs negates: "-+-" leaves "--", so the value keeps its
        // sign.
        return form.signs.replaceAll('+', '').length % 2 ? -value : value;
      }
      case 'Arithmetic':
        return this.calculate(node, form.operators, errors);
      case 'Call': {
        const call = this.functions.get(form.name);
        if (!call) throw new InterpreterError('The function is unknown', node);
        const value = call(this, node, errors);
        if (errors.length >= MAX_ERRORS) throw new InterpreterError('Too many errors', node);
        return value;
      }
      case 'SubtractFailure': {
        const comparison = node.getChild(0);
        this.evaluate(comparison, errors);
        node.subtractFailure = true;
        node.successes = comparison.successes;
        // The failures are counted on the dice below the comparison, which it has already rolled.
        // In `2d6>4f1` with faces 5 and 1, there is one success and one failure, so the net is 0.
        node.failures = this.count(comparison.getChild(0), 'failure', value => matches(form.match, value));
        break;
      }
      default: {
        const compared = node.getChild(0);
        this.evaluate(compared, errors);
        const target = this.evaluate(node.getChild(1), errors);
        // Only a node with faces of its own is counted die by die. `2d6>4` can give 2, but
        // `(2d6)>4` tests the sum of the group and gives at most 1.
        node.successes = this.count(compared, 'success', value => TESTS[form.type](order(value, target)));
      }
    }
    const net = node.successes - node.failures;
    node.success = net > 0;
    return net;
  }

  private calculate(node: DiceNode, operators: string[], errors: InterpreterError[]): number {
    const numbers: number[] = [];
    for (let i = 0; i < node.getChildCount(); i++) {
      numbers.push(toNumber(this.evaluate(node.getChild(i), errors)));
    }
    // The operators of one node share a rank, so the first one tells for all. Powers group from
    // the right: 2 ** 3 ** 2 is 2 ** 9 = 512.
    if (operators[0] === '**') return numbers.reduceRight((power, base) => base ** power);
    // Without a start value `reduce` begins at index 1, so the operator before operand `i` is
    // `operators[i - 1]`.
    return numbers.reduce((sum, number, i) => apply(operators[i - 1], sum, number));
  }

  /** Dice are tested one by one and marked; of anything else the value is tested as a whole. */
  private count(node: DiceNode, mark: 'success' | 'failure', test: (value: Value) => boolean): number {
    if (!node.faces) return node.value !== undefined && test(node.value) ? 1 : 0;
    let count = 0;
    for (const face of node.faces) {
      if (!isCounted(face) || !test(face.value)) continue;
      face[mark] = true;
      count += 1;
    }
    return count;
  }
}
