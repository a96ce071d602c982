import type { DiceFunctionName } from '../../messaging/suggestions/functions';

/** A formula with what it does; the explanation is a text's key or the text itself. */
export type Example = readonly [formula: string, explanation: string];

/** A text's key, or formulas, of which functions are named. */
export type Block = string | readonly (DiceFunctionName | Example)[];

export interface DiceSection {
  title?: string;
  blocks: readonly Block[];
  /** The expression that its test begins with. */
  test?: string;
}

const TEXTS = 'client:diceSpecification';

const about = (kind: string, test: string, ...functions: DiceFunctionName[]): DiceSection => ({
  title: `${TEXTS}.${kind}.title`,
  blocks: [`${TEXTS}.${kind}.description`, ...(functions.length ? [functions] : [])],
  test,
});

const CONDITIONALS = `${TEXTS}.conditionalsAndLogical`;
const NAMED = `${TEXTS}.namedRolls`;

export const DICE_SECTIONS: readonly DiceSection[] = [
  { blocks: [`${TEXTS}.description1`, `${TEXTS}.description2`] },
  about('mathOnlyRolls', 'ceil(3/2)', 'floor', 'round', 'ceil', 'abs', 'log', 'avg'),
  about('simpleDiceRolls', '4d6 + 2d10'),
  about('explodingDice', '5d6!'),
  about('penetratingExplodingDice', '5d6!p'),
  about('dropKeep', '4d6d'),
  about('targetNumberSuccess', '3d6>=3'),
  about('failures', '5d10>=8f1'),
  about('rerollingDice', '4d8r<=2'),
  about('fateDice', '4dF'),
  about('sortingDiceResults', '6d10sa'),
  {
    title: `${CONDITIONALS}.title`,
    blocks: [
      `${CONDITIONALS}.description1`,
      ['if', 'and', 'or', 'not'],
      `${CONDITIONALS}.description2`,
      ['eq', 'gt', 'gte', 'lt', 'lte'],
      `${CONDITIONALS}.description3`,
      [
        ['gt(2d20, 20)', `${CONDITIONALS}.example1`],
        ['2d20 > 20', `${CONDITIONALS}.example2`],
      ],
      `${CONDITIONALS}.description4`,
    ],
    test: 'if(gte(2d20, 15), "\u2764\ufe0f", "\u2620\ufe0f")',
  },
  {
    title: `${NAMED}.title`,
    blocks: [
      `${NAMED}.description1`,
      ['set', 'get'],
      `${NAMED}.description2`,
      [
        ['set(d20, "roll") + get("roll")', 'set([13], "roll") + get("roll") = 26'],
        ['if( set(D20, "v") > 10, get("v"), "failed" )', 'if(set([16], "v") > 10, get("v"), "failed") = 16'],
      ],
    ],
    test: 'if( set(D20, "v") > 10, get("v"), "\u274c" )',
  },
  about(
    'randomValueFrom',
    'pick("\u{1f43e}\ufe0f", "\u2764\ufe0f", "\u26a1\ufe0f", 1, 2, 3)',
    'pick',
    'pickn',
  ),
  about('text', 'includes("str dex con", "dex")', 'includes', 'count', 'concat'),
];
