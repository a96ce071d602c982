import { FUNCTION_CHAR } from '../text/markers';
import { Dice, type DiceOptions } from './Dice';
import { diceFunctions, ENGINE_FUNCTION } from './functions';
import type { FunctionDefinitionList } from './interpreter';

/** Each function answers to `if`, `IF` and `&if`; the last is what the input's shortcut begins. */
export const functionRegistry: FunctionDefinitionList = new Map(
  Object.entries(diceFunctions).flatMap(([name, run]) =>
    run === ENGINE_FUNCTION
      ? []
      : [name, name.toUpperCase(), FUNCTION_CHAR + name].map(key => [key, run] as const),
  ),
);

export const diceOptions: DiceOptions = {
  maxRollTimes: 20,
  maxDiceSides: 1000,
  maxExplode: 20,
  renderExpressionDecorators: true,
  decorators: {
    reroll: ['<r>', '</r>'],
    explode: ['<e>', '</e>'],
    drop: ['<d>', '</d>'],
    critical: ['<c>', '</c>'],
    success: ['<s>', '</s>'],
    failure: ['<f>', '</f>'],
  },
};

export const diceRoller = new Dice(functionRegistry, diceOptions);
