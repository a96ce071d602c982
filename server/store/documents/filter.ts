import { after, before, encodeValue, seal, typeBounds } from './order';
import { type FieldPath, formatFieldPath, type Value } from './value';

/** The document's own path, as if it were a field. */
export const NAME = '__name__';

export interface Field {
  /** As written in queries, in one spelling, so that equal fields have equal texts. */
  text: string;
  path: FieldPath;
}
export const toField = (path: FieldPath): Field => ({ text: formatFieldPath(path), path });

export const OPERATORS = [
  'EQUAL',
  'NOT_EQUAL',
  'LESS_THAN',
  'LESS_THAN_OR_EQUAL',
  'GREATER_THAN',
  'GREATER_THAN_OR_EQUAL',
  'IN',
  'NOT_IN',
  'ARRAY_CONTAINS',
  'ARRAY_CONTAINS_ANY',
] as const;
export type Operator = (typeof OPERATORS)[number];

/** A stretch of ordered values. `only` is set when it holds a single one. */
export interface Range {
  from: Buffer;
  to: Buffer;
  only?: Buffer;
}

export interface Condition {
  field: Field;
  operator: Operator;
  value: Value;
  /** Whatever the operator: the value, or for the array operators one of its elements, lies in one of these. */
  ranges: Range[];
}

export type Filter = { all: Filter[] } | { any: Filter[] } | Condition;

const point = (value: Value): Range => {
  const only = encodeValue(value);
  return { from: before(only), to: after(only), only };
};
const points = (value: Value) => (value.arrayValue?.values ?? []).map(point);

/** All but null and the points, which may be given in any order. */
const gaps = (points: Range[]): Range[] => {
  const ends = [...points].sort((a, b) => Buffer.compare(a.from, b.from));
  const starts = [point({ nullValue: 'NULL_VALUE' }), ...ends];
  return starts
    .map((start, i) => ({ from: start.to, to: ends[i]?.from ?? Buffer.of(255) }))
    .filter(range => Buffer.compare(range.from, range.to) < 0);
};

const RANGES: Record<Operator, (value: Value) => Range[]> = {
  EQUAL: value => [point(value)],
  NOT_EQUAL: value => gaps([point(value)]),
  LESS_THAN: value => [{ from: typeBounds(encodeValue(value)).from, to: point(value).from }],
  LESS_THAN_OR_EQUAL: value => [{ from: typeBounds(encodeValue(value)).from, to: point(value).to }],
  GREATER_THAN: value => [{ from: point(value).to, to: typeBounds(encodeValue(value)).to }],
  GREATER_THAN_OR_EQUAL: value => [{ from: point(value).from, to: typeBounds(encodeValue(value)).to }],
  IN: points,
  NOT_IN: value =>
    value.arrayValue?.values?.some(inner => inner.nullValue !== undefined) ? [] : gaps(points(value)),
  ARRAY_CONTAINS: value => [point(value)],
  ARRAY_CONTAINS_ANY: points,
};

export const createCondition = (field: Field, operator: Operator, value: Value): Condition => ({
  field,
  operator,
  value,
  ranges: RANGES[operator](value),
});

export const isArrayCondition = ({ operator }: Condition) =>
  operator === 'ARRAY_CONTAINS' || operator === 'ARRAY_CONTAINS_ANY';

/** These order the result by their field when the query does not say otherwise. */
export const isInequality = ({ operator }: Condition) =>
  !['EQUAL', 'IN', 'ARRAY_CONTAINS', 'ARRAY_CONTAINS_ANY'].includes(operator);

export const passes = (filter: Filter, valueOf: (field: Field) => Value | undefined): boolean => {
  if ('all' in filter) return filter.all.every(inner => passes(inner, valueOf));
  if ('any' in filter) return filter.any.some(inner => passes(inner, valueOf));
  const value = valueOf(filter.field);
  if (!value) return false;
  const candidates = isArrayCondition(filter) ? (value.arrayValue?.values ?? []) : [value];
  return candidates.some(candidate => {
    const key = seal(encodeValue(candidate));
    return filter.ranges.some(({ from, to }) => Buffer.compare(from, key) < 0 && Buffer.compare(key, to) < 0);
  });
};

export const listConditions = (filter: Filter | undefined): Condition[] => {
  if (!filter) return [];
  if ('all' in filter) return filter.all.flatMap(listConditions);
  if ('any' in filter) return filter.any.flatMap(listConditions);
  return [filter];
};

/** The conditions that every result meets. */
export const listCertain = (filter: Filter | undefined): Condition[] => {
  if (!filter || 'any' in filter) return [];
  return 'all' in filter ? filter.all.flatMap(listCertain) : [filter];
};
