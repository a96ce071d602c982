/** What an expression yields. */
export type Value = number | string;

const DECIMAL = /^[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;

/** A text reads as the decimal number that it holds, a blank one as 0, any other as no number (NaN). */
export const toNumber = (value: Value): number => {
  if (typeof value === 'number') return value;
  const text = value.trim();
  if (text === '') return 0;
  return DECIMAL.test(text) ? Number(text) : Number.NaN;
};

/** Below, at or above 0 as `a` is less than, equal to or greater than `b`; NaN fails every test. */
export const order = (a: Value, b: Value): number => {
  if (typeof a === 'string' && typeof b === 'string') return a === b ? 0 : a < b ? -1 : 1;
  const left = toNumber(a);
  const right = toNumber(b);
  return left === right ? 0 : left - right;
};

/** Tests of what `order` gives, named like the kinds of expression that apply them. */
export const TESTS = {
  Equal: (order: number) => order === 0,
  Greater: (order: number) => order > 0,
  GreaterOrEqual: (order: number) => order >= 0,
  Less: (order: number) => order < 0,
  LessOrEqual: (order: number) => order <= 0,
};
export type Comparison = keyof typeof TESTS;

/** A comparison with a fixed number, as in `r<=2`. */
export interface Match {
  test: Comparison;
  number: number;
}

export const matches = ({ test, number }: Match, value: Value) => TESTS[test](order(value, number));
