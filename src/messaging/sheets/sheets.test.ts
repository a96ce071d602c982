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
    expect(recalculateSheet(['a', 'b', 'c', 'typed', 'none', 'missing'].map(number), sheet)).toEqual({
      c: { formula: ':b: * 2', value: 6 },
      b: { formula: ':a-mod: + 1', value: 3 },
      a: { value: 14, modifier: 2, modFormula: 'floor((:a: - 10) / 2)', default: true },
      typed: { value: '7' },
      gone: { value: 1, formula: '1 + 1' },
      none: null,
    });
  });

  it('stops after the last pass when formulas refer to each other', () => {
    const sheet = { a: { formula: ':b: + 1' }, b: { formula: ':a: + 1' } };
    expect(recalculateSheet([number('a'), number('b')], sheet)).toMatchObject({
      a: { value: 5 },
      b: { value: 5 },
    });
  });

  it('gives no number to a formula that counts on from its own result, nor to what reads it', () => {
    const sheet = {
      hp: { formula: ':hp: - 1', value: 3 },
      half: { formula: ':hp: / 2', value: 1.5 },
      capped: { formula: 'floor(:capped: / 20) + 10', value: 12 },
    };
    expect(recalculateSheet(['hp', 'half', 'capped'].map(number), sheet)).toMatchObject({
      hp: { formula: ':hp: - 1', value: '[error]' },
      half: { value: '[error]' },
      capped: { value: 10 },
    });
  });

  it('stores errors and success counts as texts', () => {
    const sheet = { a: { formula: ':word:' }, b: { formula: '2 > 1' }, word: { value: 'elf' } };
    const items = ['a', 'b', 'word'].map(number);
    expect(recalculateSheet(items, sheet)).toMatchObject({ a: { value: '[error]' }, b: { value: '1' } });
  });

  it('ends whatever the formulas are', () => {
    const items = Array.from({ length: 1000 }, (_, i) => number(`f${i}`));
    const sheet = Object.fromEntries(items.map(({ id }) => [id, { formula: ':f1:+20d1000+'.repeat(80) }]));
    expect(recalculateSheet(items, sheet)).toMatchObject({ f999: { value: '[error]' } });
  });

  it('evaluates a single formula on the defaults when there is no sheet', () => {
    const items = [{ ...number('a'), defaultValue: { value: 3 } }];
    expect(calculateFormulaValue(':a: + 2', items)).toBe(5);
    expect(calculateFormulaValue(':a: + 2', items, {})).toBe(2);
    expect(calculateFormulaValue(':gone: + 2', items)).toBe('[error]');
    expect(calculateFormulaValue('', items)).toBeNull();
  });

  it('tells of a single formula that reads its own field what the sheet will say', () => {
    const calculate = (formula: string, fieldId?: string) =>
      calculateFormulaValue(formula, [number('hp'), number('max')], { hp: { value: 3 } }, null, fieldId);
    expect([calculate(':hp: - 1', 'hp'), calculate('floor(:hp: / 20) + 10', 'hp')]).toEqual(['[error]', 10]);
    // In another field, or as the formula of a modifier, it reads a value that stays.
    expect([calculate(':hp: - 1', 'max'), calculate(':hp: - 1')]).toEqual([2, 2]);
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
    expect(recalculateSheet(items)).toEqual(
      Object.fromEntries(items.map(item => [item.id, item.defaultValue])),
    );
  });

  it('sorts translated skills and cuts long labels', () => {
    const translated = labelsText.replace('Acrobatics', 'Äußerst lange Akrobatik');
    expect(getLabels(translated).at(-1)).toBe('Äußerst lange Akroba');
    expect(getLabels(`${translated},More`)).toHaveLength(41);
  });
});
