import { DiceRoll } from '@dice-roller/rpg-dice-roller';
import { diceRoller } from '../src/messaging/dice/diceRoller';
import { processRoll } from '../src/messaging/dice/rollMarkup';
import { recalculateSheet } from '../src/messaging/sheets/recalculation';
import type { Sheet, SheetTemplateItem } from '../src/messaging/sheets/records';
import { prepareText } from '../src/messaging/text/escaping';
import { processMacros } from '../src/messaging/text/substitution';
import { measure } from './harness';

for (const expression of ['4d6dl1+2', '2d20kh1+5', '10d6!']) {
  await measure(`roll ${expression} (reference: rpg-dice-roller)`, {
    run: () => diceRoller.roll(expression).renderedExpression,
    against: () => new DiceRoll(expression).output,
    bar: { ratio: 0.5 },
  });
}

const makeSheet = (count: number, getFormulas: (i: number) => Sheet[string]) => {
  const items = Array.from(
    { length: count },
    (_, i): SheetTemplateItem => ({ id: `id${i}`, type: 'number', label: `Field ${i}`, haveModifier: true }),
  );
  return { items, sheet: Object.fromEntries(items.map(({ id }, i) => [id, getFormulas(i)])) };
};

// Twenty typed values, twenty formulas that read them and twenty that read those.
const usual = makeSheet(60, i =>
  i < 20 ? { value: 10 + i } : { formula: `floor((:field-${i - 20}: - 10) / 2) + :field-${i % 20}:` },
);
await measure('recalculate a sheet of 60 fields, 40 formulas', {
  run: () => recalculateSheet(usual.items, usual.sheet),
  bar: { ms: 5 },
});

const LONGEST = 16_384;
const fill = (piece: string, length = LONGEST) => piece.repeat(length / piece.length);

// Texts made to cost as much as they can.
const messages = {
  'a long sum': `//${fill('1+', 13_000)}1//`,
  'many rolls': fill('//20d6r1!//'),
  'many errors': fill('//if()//'),
  'many quotes': `//${fill('"')}//`,
  'hidden tags': `//"${fill('<', 8_000)}${fill('b>', 8_000)}"//`,
  'long texts searched': `//set("${fill('aB1 ', 4_000)}","a")${fill('+count(get("a"),"b")', 8_000)}//`,
};
for (const [name, text] of Object.entries(messages)) {
  await measure(`worst message: ${name}`, {
    run: () => processRoll(prepareText(text)),
    bar: { ms: 50 },
    time: 100,
  });
}

const macros = { a: { name: 'a', value: fill('#a#', 1024) } };
await measure('worst macro: calls itself 341 times', {
  run: () => processMacros('#a#', { macros }),
  bar: { ms: 50 },
  time: 100,
});

for (const formula of [fill('1+', 1023), fill('20d1000+', 1023), fill(':field-2:+', 1023)]) {
  const worst = makeSheet(500, () => ({ formula: `${formula}1`, modFormula: `${formula}1` }));
  await measure(`worst sheet: 500 times ${formula.slice(0, 10)}...`, {
    run: () => recalculateSheet(worst.items, worst.sheet),
    bar: { ms: 50 },
    time: 100,
  });
}
