import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../../core/constants';
import { generateShortId } from '../../core/ids';
import type { SheetTemplateItem } from './records';

type Row = Omit<SheetTemplateItem, 'id'>;

const { SECTION, TEXT, TEXT_AREA, NUMBER } = CHARACTER_SHEET_FIELD_TYPES;

/** The reference is fixed, so that formulas find the attribute whatever language its label is in. */
const attribute = (label: string, ref: string): Row => ({
  label,
  type: NUMBER,
  ref,
  haveModifier: true,
  defaultValue: { formula: '10', value: 10, modifier: 0, modFormula: `floor((:${ref}: - 10) / 2)` },
});

const derived = (label: string, ref: string): Row => ({
  label,
  type: NUMBER,
  defaultValue: { value: 0, modifier: '', formula: `:${ref}-mod:` },
});

/** In the order of the translated list of labels. The stored values are the results of their formulas. */
const ROWS: readonly Row[] = [
  { label: 'GENERAL', type: SECTION },
  { label: 'Class', type: TEXT },
  { label: 'Race', type: TEXT },
  { label: 'Background', type: TEXT },
  { label: 'Alignment', type: TEXT },
  { label: 'XP', type: NUMBER },
  { label: 'Description', type: TEXT_AREA },
  { label: 'ATTRIBUTES', type: SECTION },
  attribute('Str', 'str'),
  attribute('Dex', 'dex'),
  attribute('Con', 'con'),
  attribute('Int', 'int'),
  attribute('Wis', 'wis'),
  attribute('Cha', 'cha'),
  { label: 'CHARACTER', type: SECTION },
  { label: 'AC', type: NUMBER },
  derived('Initiative', 'dex'),
  { label: 'Speed', type: NUMBER },
  { label: 'HP Max', type: NUMBER },
  { label: 'HP', type: NUMBER },
  { label: 'HP Temp', type: NUMBER },
  { label: 'Proficiency Bonus', type: NUMBER, defaultValue: { value: '2', modifier: '' } },
  { label: 'SKILLS', type: SECTION },
  derived('Acrobatics', 'dex'),
  derived('Animal Handling', 'wis'),
  derived('Arcana', 'int'),
  derived('Athletics', 'str'),
  derived('Deception', 'cha'),
  derived('History', 'int'),
  derived('Insight', 'wis'),
  derived('Intimidation', 'cha'),
  derived('Investigation', 'int'),
  derived('Medicine', 'wis'),
  derived('Nature', 'int'),
  derived('Perception', 'wis'),
  derived('Performance', 'cha'),
  derived('Persuasion', 'cha'),
  derived('Religion', 'int'),
  derived('Sleight of Hand', 'dex'),
  derived('Stealth', 'dex'),
  derived('Survival', 'wis'),
];

/** All rows behind this one are skills and stand in the order of their labels. */
const SKILLS = ROWS.findIndex(row => row.label === 'SKILLS');

/** A starter sheet for D&D 5e. `labelsText` is the translated list of its labels, joined by commas. */
export const getDnD5eTemplate = (labelsText: string): SheetTemplateItem[] => {
  const labels = labelsText.split(',');
  const items = ROWS.map((row, i) => ({
    ...row,
    ...(row.defaultValue && { defaultValue: { ...row.defaultValue } }),
    label: (labels[i] ?? row.label).slice(0, FIELD_LIMITS.SHEET_LABEL),
    id: generateShortId(),
  }));
  const skills = items.splice(SKILLS + 1);
  // By character codes: the same list on every device, whatever its language.
  skills.sort((a, b) => (a.label < b.label ? -1 : a.label > b.label ? 1 : 0));
  return [...items, ...skills];
};
