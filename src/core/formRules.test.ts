/*
 * Runs the form rules through `validate` and compares what comes back: undefined when the values
 * pass, otherwise a record from field name to a list of message keys. The first block takes the
 * fixed rule sets. The second first builds its rules from an inventory, a sheet template or the
 * state of an account, so there the arguments of the builder matter as much as the values.
 */
import { describe, expect, it } from 'vitest';
import * as rules from './formRules';
import { type Constraints, validate } from './formRules';

const REQUIRED = ['shared:common.required'];
const email = (value: unknown) => validate({ email: value }, { email: rules.EMAIL });
/**
 * The rule looks at the length alone, so one repeated letter will do.
 */
const password = (length: number) => validate({ password: 'x'.repeat(length) }, { password: rules.PASSWORD });

describe('fixed rules', () => {
  // Has no `agree`: the inclusion rule passes over an absent value, and only an explicit false is
  // refused.
  const listing = { type: 'rpg', description: 'Come', language: 'en' };
  const TOO_LONG = ['client:constraints.formulaMaximumSize'];
  // The last column is the whole expected answer, so an unexpected error in another field fails
  // the case as well.
  it.each<[string, Constraints, object, object | undefined]>([
    ['a blank name', rules.CAMPAIGN_EDIT_INFO, { name: '  ' }, { name: REQUIRED }],
    ['a full formula', rules.CHARACTER_SHEET_FIELD, { formula: '1'.repeat(1024) }, undefined],
    ['a longer one', rules.CHARACTER_SHEET_FIELD, { formula: '1'.repeat(1025) }, { formula: TOO_LONG }],
    ['a listing form without the box', rules.LFP_SETTINGS, listing, undefined],
    [
      'an unticked box',
      rules.LFP_SETTINGS,
      { ...listing, agree: false },
      { agree: ['client:constraints.agreeBeforeListing'] },
    ],
    [
      'two passwords',
      rules.CHANGE_PASSWORD,
      { currentPassword: 'a', newPassword: 'b', confirmNewPassword: 'c' },
      { confirmNewPassword: ['client:constraints.passwordsNotMatch'] },
    ],
    ['a profile without a new password', rules.USER_EDIT_PROFILE, { name: 'Ann' }, undefined],
    ['a phone number', rules.VERIFY_MOBILE_NUMBER, { number: '0612345678' }, undefined],
    ...['12a4', '12.5', '-5', '1e3', ' 12'].map((number): [string, Constraints, object, object] => [
      `the phone number ${number}`,
      rules.VERIFY_MOBILE_NUMBER,
      { number },
      { number: ['client:constraints.invalidPhoneNumber'] },
    ]),
  ])('%s', (_case, constraints, values, errors) => {
    expect(validate(values, constraints)).toEqual(errors);
  });

  it('checks e-mail and password of the sign-in', () => {
    // A domain without a dot and letters outside ASCII have to pass.
    const accepted = ['anna@example.org', 'anna@example', 'jörg@example.org', 'anna+dice@exämple.org'];
    expect(accepted.map(email)).toEqual(accepted.map(() => undefined));
    // An empty address gets the presence message alone, without the format one beside it.
    expect(email('')?.email).toEqual(REQUIRED);
    for (const wrong of ['anna', 'anna@', 'an na@example.org']) expect(email(wrong)?.email).toHaveLength(1);
    // Both bounds are allowed lengths: 6 and 30 pass, 5 and 31 do not.
    expect([5, 6, 30, 31].map(length => !password(length))).toEqual([false, true, true, false]);
  });
});

describe('rules that depend on data', () => {
  it('an inventory item needs a name of its own', () => {
    const inventory = { i1: { name: 'Long Sword' }, i2: { name: 'Rope' } };
    const check = (name: string, id?: string) =>
      validate({ name }, rules.getInventoryItemConstraints(inventory, id))?.name;
    // The stored "Long Sword" is put in kebab case before the comparison, so it collides with
    // "long-sword".
    expect(check('long-sword')).toEqual(['client:constraints.characterItemSameName']);
    // With its own id given, i1 is left out of the taken names and may keep its name; "rope" still
    // belongs to i2.
    expect(check('long-sword', 'i1')).toBeUndefined();
    expect(check('rope', 'i1')).toHaveLength(1);
    expect(validate({ name: 'rope' }, rules.getInventoryItemConstraints(undefined))).toBeUndefined();
  });

  // The places run from 0 to 3, so place 4 in the cases below is a new item, for which nothing is
  // left out.
  const template = [
    { id: 's1', type: 'section', label: 'Hit Points' },
    { id: 'p1', type: 'number', label: 'Armor Class' },
    { id: 'p2', type: 'text', label: 'Strength', ref: 'str' },
    { id: 's2', type: 'section', label: 'Skills' },
  ];

  // A property without a `ref` takes the kebab case of its label: p1 holds "armor-class", free
  // only at its own place 1. The `ref` of p2 replaces its label, so "str" is taken and "strength"
  // is not. Sections hold no reference, which leaves "hit-points" free.
  it.each([
    ['armor-class', 4, true],
    ['armor-class', 1, false],
    ['str', 4, true],
    ['strength', 4, false],
    ['hit-points', 4, false],
  ])('the reference %s at place %d: taken %s', (ref, position, taken) => {
    const errors = validate(
      { ref, label: 'New', type: 'text' },
      rules.getSheetTemplatePropertyConstraints(position, template),
    );
    expect(errors).toEqual(taken ? { ref: ['client:constraints.propertySameRef'] } : undefined);
  });

  it('a property needs a label, and its default formula is checked inside its record', () => {
    // One character over the limit of 1024; the error comes back under the dotted path, not
    // nested.
    const values = { ref: 'new', type: 'text', defaultValue: { formula: '1'.repeat(1025) } };
    expect(validate(values, rules.getSheetTemplatePropertyConstraints(4, template))).toEqual({
      label: REQUIRED,
      'defaultValue.formula': ['client:constraints.formulaMaximumSize'],
    });
  });

  // Section names are compared as written, so "skills" passes beside "Skills", and labels of
  // properties don't count. At place 3 the section meets only the others.
  it.each([
    ['Skills', 4, true],
    ['Skills', 3, false],
    ['skills', 4, false],
    ['Strength', 4, false],
  ])('the section %s at place %d: taken %s', (label, position, taken) => {
    const errors = validate({ label }, rules.getSheetTemplateSectionConstraints(position, template));
    expect(errors).toEqual(taken ? { label: ['client:constraints.sectionSameName'] } : undefined);
  });

  it('the first set-up asks for what the account lacks', () => {
    const values = { name: 'Ann', username: 'ann', terms: true };
    expect(validate(values, rules.getInitialSetupConstraints(true))).toBeUndefined();
    expect(validate(values, rules.getInitialSetupConstraints(false))).toEqual({ email: REQUIRED });
    // Undefined fails by presence and false by inclusion; both have to end in the same single
    // message.
    for (const terms of [undefined, false]) {
      expect(validate({ ...values, terms }, rules.getInitialSetupConstraints(true))).toEqual({
        terms: REQUIRED,
      });
    }
  });
});
