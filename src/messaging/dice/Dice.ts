import { Budget } from './budget';
import { type DiceFunction, type FunctionDefinitionList, Interpreter } from './interpreter';
import { type DiceNode, type Form, InterpreterError } from './nodes';
import { parse } from './parser';
import { type RandomSource, strongRandom } from './random';
import { type Decorators, render } from './render';
import type { DiceLimits } from './rollDice';
import { toNumber, type Value } from './values';

export interface DiceOptions extends DiceLimits {
  renderExpressionDecorators: boolean;
  decorators: Decorators;
}

export interface RollResult {
  /** Empty when the roll succeeded. The message of a syntax error, and of no other, begins with "Expected". */
  errors: InterpreterError[];
  total: Value;
  /** Less the failures, where the expression counts them. */
  successes: number;
  renderedExpression: string;
  reducedExpression: { type: Form['type'] };
}

const MATH = { abs: Math.abs, ceil: Math.ceil, floor: Math.floor, round: Math.round, sqrt: Math.sqrt };

const mathFunctions = Object.entries(MATH).flatMap(([name, calculate]) => {
  const upper = name.toUpperCase();
  const run: DiceFunction = (interpreter, call, errors) => {
    if (call.getChildCount() === 1)
      return calculate(toNumber(interpreter.evaluate(call.getChild(0), errors)));
    errors.push(new InterpreterError(`${upper} function expected to have one parameter.`, call));
    return 0;
  };
  return [[name, run] as const, [upper, run] as const];
});

/** Parentheses around a whole expression don't change what it is. */
const reduce = (node: DiceNode): DiceNode => (node.form.type === 'Group' ? reduce(node.getChild(0)) : node);

/** The dice language: reads an expression, rolls it and tells how the dice fell. */
export class Dice {
  private readonly functions: FunctionDefinitionList;

  constructor(
    functions: FunctionDefinitionList,
    private readonly options: DiceOptions,
    private readonly random: RandomSource = strongRandom,
  ) {
    this.functions = new Map([...mathFunctions, ...functions]);
  }

  roll(expression: string, budget = new Budget()): RollResult {
    const errors: InterpreterError[] = [];
    try {
      budget.spendRoll(expression);
      const tree = parse(expression, name => this.functions.has(name));
      const interpreter = new Interpreter(this.functions, this.options, this.random, budget);
      const total = interpreter.evaluate(tree, errors);
      const top = reduce(tree);
      return {
        errors,
        total: typeof total === 'number' ? total + 0 : total, // never -0
        successes: top.successes - top.failures,
        renderedExpression: render(
          tree,
          this.options.renderExpressionDecorators ? this.options.decorators : undefined,
        ),
        reducedExpression: { type: top.form.type },
      };
    } catch (error) {
      if (!(error instanceof InterpreterError)) throw error;
      errors.push(error);
      return {
        errors,
        total: 0,
        successes: 0,
        renderedExpression: '',
        reducedExpression: { type: 'Number' },
      };
    }
  }
}
