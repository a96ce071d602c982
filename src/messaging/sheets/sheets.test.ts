/*
 * Exercises the settling of formulas on whole sheets and on single formulas, then the small
 * helpers and the starter template. The sheets hold stale or absent results, and the expected
 * numbers can be worked out by hand. Circles of formulas either come to rest and keep their
 * numbers or turn into errors.
 */
import { describe, expect, it } from 'vitest';
import shared from '../../i18n/en/shared.json';
import { getDnD5eTemplate } from './exampleTemplate';
import { calculateFormulaValue, getShowBadge, keepUnchangedEntries, recalculateSheet } from './recalculation';
import type { SheetTemplateItem } from './records';

const number = (id: string): SheetTemplateItem => ({
  id,
  type: 'number',
  label: id,
  ref: id,
  haveModifier: true,
});

describe('recalculation', () => {
  it('follows a chain of formulas and leaves the rest alone', () => {
    const sheet = {
      c: { formula: ':b: * 2', value: '0' },
      b: { formula: ':a-mod: + 1' },
      a: { value: 14, modFormula: 'floor((:a: - 10) / 2)', default: true },
      typed: { value: '7' },
      gone: { value: 1, formula: '1 + 1' },
      none: null,
    };
    // `a` gives the modifier floor((14 - 10) / 2) = 2, then `b` is 2 + 1 = 3 and `c` 3 * 2 = 6,
    // though `c` stands first in the sheet. `gone` is not among the fields, so its formula is not
    // computed, and `missing` gets no entry.
    expect(recalculateSheet(['a', 'b', 'c', 'typed', 'none', 'missing'].map(number), sheet)).toEqual({
      c: { formula: ':b: * 2', value: 6 },
      b: { formula: ':a-mod: + 1', value: 3 },
      a: { value: 14, modifier: 2, modFormula: 'floor((:a: - 10) / 2)', default: true },
      typed: { value: '7' },
      gone: { value: 1, formula: '1 + 1' },
      none: null,
    });
  });

  it('gives no number to a formula that counts on from itself, nor to what reads it', () => {
    const sheet = {
      hp: { formula: ':hp: - 1', value: 3 },
      half: { formula: ':hp: / 2', value: 1.5 },
      stealth: { formula: ':getaway: + 1', value: 510 },
      getaway: { formula: ':stealth: * 2 + 1', value: 509 },
      // Through its own modifier, a text and an item.
      agility: { formula: ':agility-mod:', modFormula: ':rule:' },
      rule: { value: ':inv-boots-val: + 1' },
      // Between two circles, and in none.
      bridge: { formula: 'if(includes(":hp:", "error"), 1, 2)' },
      loop: { formula: ':loop: + :bridge:' },
      // Read twice, and reading what only looks like a circle.
      armor: { formula: ':speed: + :speed-mod:' },
      speed: { formula: '3', modFormula: ':speed: + 1' },
    };
    const items = Object.keys(sheet).map(number);
    const inventory = { boots: { name: 'Boots', value: ':agility:' } };
    // `hp` falls by 1 in each pass and `half` halves, so neither repeats itself within ten passes.
    // `bridge` is computed after `hp` has become an error and finds that text, hence 1. `speed` is
    // no circle, as value and modifier are separate results: 3 and 3 + 1 = 4, which makes `armor`
    // 7.
    const settled = recalculateSheet(items, sheet, inventory);
    expect(Object.fromEntries(Object.entries(settled).map(([id, entry]) => [id, entry?.value]))).toEqual({
      ...{ hp: '[error]', half: '[error]', stealth: '[error]', getaway: '[error]', agility: '[error]' },
      ...{ rule: ':inv-boots-val: + 1', bridge: 1, loop: '[error]', armor: 7, speed: 3 },
    });
    expect(settled.agility?.modifier).toBe('[error]');
    // Who ends the circle has numbers again.
    expect(recalculateSheet(items, { ...settled, stealth: { value: 4 } })).toMatchObject({
      getaway: { value: 9 },
    });
  });

  it('keeps what reads itself and comes to rest', () => {
    const items = ['record', 'score', 'low', 'high'].map(number);
    const sheet = {
      record: { formula: 'if(:record: > :score:, :record:, :score:)', value: 7 },
      score: { value: 9 },
      low: { formula: 'if(:high: < 3, :high:, 3)', value: '[error]' },
      high: { formula: ':low: * 0 + 5' },
    };
    // `record` goes from 7 to 9 and stays there in the next pass. The old error in `low` counts as
    // 0 at first, so `high` comes to 5 and `low` to 3.
    const settled = recalculateSheet(items, sheet);
    expect(settled).toMatchObject({ record: { value: 9 }, low: { value: 3 }, high: { value: 5 } });
    // The stored 9 is still higher than the new score of 1, so recalculation has to start from
    // stored results.
    expect(recalculateSheet(items, { ...settled, score: { value: 1 } })).toMatchObject({
      record: { value: 9 },
    });
  });

  it('lets a circle rest that is long, slow or holds dice', () => {
    const ring = Array.from({ length: 20 }, (_, i) => [`f${i}`, { formula: `:f${i - 1}: + 1` }]);
    const sheet = {
      ...Object.fromEntries(ring),
      f0: { formula: 'if(:mode: = 1, :f19:, 1)' },
      slow: { formula: 'floor((:slow: - 10) / 2)', value: 77 },
      roll: { formula: '1d1000 + :bonus:' },
      bonus: { formula: 'if(:roll: > 1000, 5, 0)' },
    };
    // The ring has 20 fields for ten passes, so moving on by one field per pass would not be
    // enough. `slow` goes 33, 11, 0, -5, -8, -9, -10 and repeats itself in the eighth pass. `roll`
    // falls once and is at most 1000 while `bonus` is 0.
    const settled = recalculateSheet([...Object.keys(sheet), 'mode'].map(number), sheet);
    expect(settled).toMatchObject({ f19: { value: 20 }, slow: { value: -10 }, bonus: { value: 0 } });
    expect(settled.roll?.value).toBeGreaterThan(0);
  });

  it.each([1, -1])('follows a chain as long as the largest sheet, read in the direction %i', step => {
    const items = Array.from({ length: 3300 }, (_, i) => number(`f${i}`));
    const chain = items.map(({ id }, i) => [id, { formula: `:f${i + step}:+1` }]);
    // The plain value replaces the one formula that would read a field outside the list, such as
    // `f3300`. From there 3299 fields add 1 each, which makes 3300.
    const ends = { [step > 0 ? 'f3299' : 'f0']: { value: 1 } };
    const settled = recalculateSheet(items, { ...Object.fromEntries(chain), ...ends });
    expect(settled[step > 0 ? 'f0' : 'f3299']?.value).toBe(3300);
  });

  it('stores errors and success counts as texts', () => {
    const sheet = { a: { formula: ':word:' }, b: { formula: '2 > 1' }, word: { value: 'elf' } };
    const items = ['a', 'b', 'word'].map(number);
    expect(recalculateSheet(items, sheet)).toMatchObject({ a: { value: '[error]' }, b: { value: '1' } });
  });

  it('ends whatever the formulas are', () => {
    const items = Array.from({ length: 1000 }, (_, i) => number(`f${i}`));
    // 80 times 13 characters make 1040 per formula and over a million for all, against the 500,000
    // that `getSheetBudget` grants one sheet. Once the budget is spent, `calculate` returns the
    // error without evaluating.
    const sheet = Object.fromEntries(items.map(({ id }) => [id, { formula: ':f1:+20d1000+'.repeat(80) }]));
    expect(recalculateSheet(items, sheet)).toMatchObject({ f999: { value: '[error]' } });
  });

  it('evaluates a single formula on the defaults when there is no sheet', () => {
    const items = [{ ...number('a'), defaultValue: { value: 3 } }];
    expect(calculateFormulaValue(':a: + 2', items)).toBe(5);
    // An empty sheet is still a given one: the default 3 is not used and `a` counts as 0.
    expect(calculateFormulaValue(':a: + 2', items, {})).toBe(2);
    expect(calculateFormulaValue(':gone: + 2', items)).toBe('[error]');
    expect(calculateFormulaValue('', items)).toBeNull();
  });

  it('tells of a single formula what the sheet will say', () => {
    const items = ['stealth', 'getaway', 'luck'].map(number);
    const sheet = {
      stealth: { value: 3, modFormula: '2', modifier: 2 },
      getaway: { formula: ':stealth: * 2 + 1', value: 7 },
      luck: { formula: '1d1000 + 1000', value: 5 },
    };
    const calculate = (formula: string, fieldId?: string, result?: 'modifier') =>
      calculateFormulaValue(formula, items, sheet, null, fieldId, result);
    expect(calculate(':getaway: + 1', 'stealth')).toBe('[error]');
    expect(calculate(':stealth: + 1', 'stealth')).toBe('[error]');
    // A modifier may read the value beside it, and another field one that stays. Dice that have fallen do too.
    expect(calculate(':stealth: + 1', 'stealth', 'modifier')).toBe(4);
    // Without a field the stored 7 and 5 are added as they stand; for `stealth`, `luck` keeps its
    // 5, which gives 6.
    expect([calculate(':getaway: + :luck:'), calculate(':luck: + 1', 'stealth')]).toEqual([12, 6]);
  });
});

it('shows a badge for 0 but not for an empty text', () => {
  expect([getShowBadge(true, 0), getShowBadge(true, ''), getShowBadge(true), getShowBadge(false, 1)]).toEqual(
    [true, false, false, false],
  );
});

it('keeps the objects of unchanged entries', () => {
  const old = { a: { value: 1 }, b: { value: 2 }, gone: { value: 3 } };
  const kept = keepUnchangedEntries(old, { a: { value: 1 }, b: { value: 3 } });
  expect(kept).toEqual({ a: { value: 1 }, b: { value: 3 } });
  // Identity counts here, since `toEqual` would also pass for a copy.
  expect(kept.a).toBe(old.a);
  expect(keepUnchangedEntries(old, structuredClone(old))).toBe(old);
});

describe('example template', () => {
  const labelsText = shared.sheetTemplate.exampleSheetDnd5e;
  const getLabels = (text: string) => getDnD5eTemplate(text).map(item => item.label);

  it('is complete in English and needs no recalculation', () => {
    const items = getDnD5eTemplate(labelsText);
    expect(getLabels(labelsText).join()).toBe(labelsText);
    expect(getLabels('GENERAL').join()).toBe(labelsText);
    expect(new Set(items.map(item => item.id)).size).toBe(41);
    // The stored defaults must already be what their formulas give, as floor((10 - 10) / 2) = 0
    // for the modifier of an attribute.
    expect(recalculateSheet(items)).toEqual(
      Object.fromEntries(items.map(item => [item.id, item.defaultValue])),
    );
  });

  it('sorts translated skills and cuts long labels', () => {
    const translated = labelsText.replace('Acrobatics', 'Äußerst lange Akrobatik');
    // `Ä` has a higher character code than the English initials, which puts this label last; it is
    // cut to 20 characters.
    expect(getLabels(translated).at(-1)).toBe('Äußerst lange Akroba');
    // The rows decide the length, so a label too many is ignored.
    expect(getLabels(`${translated},More`)).toHaveLength(41);
  });
});
