/** Runs in memory what SQLite cannot decide: conditions and orderings on fields without a column. */

import { getField } from '../db/columns';
import type { DocData } from '../db/doc';
import type { Cursor, QueryObj, QueryParts } from '../db/queryObj';
import { DIRECTION, type Direction, OP, type Op } from '../db/vocabulary';

const plain = (value: unknown) => (value instanceof Date ? value.getTime() : value);

/** Records and lists equal nothing, not even themselves. */
const equals = (a: unknown, b: unknown) => {
  const value = plain(a);
  return value === plain(b) && (typeof value !== 'object' || value === null);
};

const compare = (left: unknown, right: unknown) => {
  const a = plain(left) as number;
  const b = plain(right) as number;
  return a < b ? -1 : a > b ? 1 : 0;
};

const holds = (list: unknown, value: unknown) =>
  Array.isArray(list) && list.some(element => equals(element, value));

/** Values of different kinds have no order: neither is less, and both bounds fail. */
const isOrdered = (a: unknown, b: unknown) => typeof plain(a) === typeof plain(b) && a !== null && b !== null;

const tests: Record<Op, (field: unknown, value: unknown) => boolean> = {
  [OP.EQUAL]: equals,
  [OP.NOT_EQUAL]: (field, value) => !equals(field, value),
  [OP.IN]: (field, value) => holds(value, field),
  [OP.NOT_IN]: (field, value) => !holds(value, field),
  [OP.LESS_THAN]: (field, value) => isOrdered(field, value) && compare(field, value) < 0,
  [OP.LESS_THAN_OR_EQUAL]: (field, value) => isOrdered(field, value) && compare(field, value) <= 0,
  [OP.GREATER_THAN]: (field, value) => isOrdered(field, value) && compare(field, value) > 0,
  [OP.GREATER_THAN_OR_EQUAL]: (field, value) => isOrdered(field, value) && compare(field, value) >= 0,
  [OP.ARRAY_CONTAINS]: holds,
  [OP.ARRAY_CONTAINS_ANY]: (field, value) =>
    Array.isArray(value) && value.some(element => holds(field, element)),
};

export const queryWhere = <T extends DocData>(docs: T[], { where = [] }: Partial<QueryParts>) =>
  docs.filter(doc =>
    where.every(({ field, op, value }) => {
      const fieldValue = getField(doc, field);
      return fieldValue !== undefined && op in tests && tests[op](fieldValue, value);
    }),
  );

const toward = (direction: Direction) => (direction === DIRECTION.DESCENDING ? -1 : 1);

export const queryOrderBy = <T extends DocData>(docs: T[], { orderBy = [] }: Partial<QueryParts>) => {
  if (!orderBy.length) return docs;
  const isSortable = (doc: T) => orderBy.every(({ field }) => (getField(doc, field) ?? null) !== null);
  return docs.filter(isSortable).sort((a, b) => {
    for (const { field, direction } of orderBy) {
      const result = compare(getField(a, field), getField(b, field));
      if (result) return result * toward(direction);
    }
    return 0;
  });
};

/** Start cursors search from the front and keep what follows, end cursors from the back and keep what comes before. */
const qualifies: Record<Cursor, (order: number) => boolean> = {
  startAt: order => order >= 0,
  startAfter: order => order > 0,
  endAt: order => order <= 0,
  endBefore: order => order < 0,
};

const cut = <T extends DocData>(docs: T[], cursor: Cursor, { orderBy = [], ...parts }: Partial<QueryParts>) =>
  (parts[cursor] ?? []).reduce<T[]>((rest, value, place) => {
    const ordering = orderBy[place];
    if (!ordering) return rest;
    const fits = (doc: T) => {
      const fieldValue = getField(doc, ordering.field);
      return (
        fieldValue !== undefined && qualifies[cursor](compare(fieldValue, value) * toward(ordering.direction))
      );
    };
    const places = rest.flatMap((doc, index) => (fits(doc) ? [index] : []));
    if (!places.length) return [];
    return cursor === 'endAt' || cursor === 'endBefore'
      ? rest.slice(0, places.at(-1)! + 1)
      : rest.slice(places[0]);
  }, docs);

export const queryLimitAndStartEnd = <T extends DocData>(docs: T[], parts: Partial<QueryParts>) => {
  const start = (list: T[]) => cut(cut(list, 'startAt', parts), 'startAfter', parts);
  const end = (list: T[]) => cut(cut(list, 'endAt', parts), 'endBefore', parts);
  if (parts.limit) return end(start(docs).slice(0, parts.limit));
  if (parts.limitToLast) return start(end(docs).slice(-parts.limitToLast));
  return end(start(docs));
};

export const queryRunArray = <T extends DocData>(docs: T[], query: Pick<QueryObj, 'toJSON'>) => {
  const parts = query.toJSON();
  return queryLimitAndStartEnd(queryOrderBy(queryWhere(docs, parts), parts), parts);
};
