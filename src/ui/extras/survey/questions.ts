export const QUESTION_TYPES = {
  DATE: 'DATE',
  TEXT: 'TEXT',
  TEXT_AREA: 'TEXT_AREA',
  LIST: 'LIST',
  NUMBER: 'NUMBER',
  NUMBER_RATING: 'NUMBER_RATING',
  SLIDER: 'SLIDER',
  BOOLEAN: 'BOOLEAN',
} as const;
export type QuestionType = keyof typeof QUESTION_TYPES;

export type Answers = Readonly<Record<string, unknown>>;

interface Question {
  id?: string;
  /** The same as `id`. */
  field?: string;
  required?: boolean;
}

export const getQuestionId = ({ id, field }: Question) => id ?? field ?? '';

/** No, nothing and what is no number are answers too. */
export const isRequiredAndEmpty = (question: Question, answers: Answers) =>
  !!question.required && ['', null, undefined].includes(answers[getQuestionId(question)] as null);

export interface Option {
  label: string;
  value: unknown;
}
/** "one;two", a list of values or options, or a record of values by label. */
export type Options = string | readonly unknown[] | Readonly<Record<string, unknown>>;

const isOption = (value: unknown): value is Option =>
  typeof value === 'object' && !!value && 'label' in value && 'value' in value;

export const getOptions = (given: Options = []): Option[] => {
  if (typeof given === 'string') return getOptions(given.split(';'));
  if (!Array.isArray(given)) return Object.entries(given).map(([label, value]) => ({ label, value }));
  return given.map((value: unknown) => (isOption(value) ? value : { label: String(value), value }));
};
