/** Splits a query into what SQLite decides by the table's columns and what is left for memory. */
import { CURSORS, type Ordering, type QueryObj, type QueryParts, queryObj } from '../db/queryObj';
import { DIRECTION, OP, type Op } from '../db/vocabulary';
import { type Comparable, type Condition, Q } from './conditions';
import type { CollectionField } from './fieldMappings';

type Compare = (value: never) => ReturnType<typeof Q.eq>;

/** Lists are stored as text, so what looks into them is left for memory. */
const whereOp: Partial<Record<Op, Compare>> = {
  [OP.EQUAL]: Q.eq,
  [OP.NOT_EQUAL]: Q.notEq,
  [OP.IN]: Q.oneOf,
  [OP.NOT_IN]: Q.notIn,
  [OP.LESS_THAN]: Q.lt,
  [OP.LESS_THAN_OR_EQUAL]: Q.lte,
  [OP.GREATER_THAN]: Q.gt,
  [OP.GREATER_THAN_OR_EQUAL]: Q.gte,
};

const cursorOps = {
  [DIRECTION.ASCENDING]: { startAt: Q.gte, startAfter: Q.gt, endAt: Q.lte, endBefore: Q.lt },
  [DIRECTION.DESCENDING]: { startAt: Q.lte, startAfter: Q.lt, endAt: Q.gte, endBefore: Q.gt },
};

export const sanitizeValue = (value: unknown): Comparable | Comparable[] => {
  if (Array.isArray(value)) return value.map(element => sanitizeValue(element) as Comparable);
  if (value instanceof Date) return value.getTime();
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : (value as Comparable);
};

type Columns = Map<string, string>;

type Rest = Partial<QueryParts>;

// Each of these gives the conditions for SQLite and puts what is left into `rest`.

const getWhereQueries = (columns: Columns, { where = [] }: QueryParts, rest: Rest) =>
  where.flatMap(({ field, op, value }) => {
    const column = columns.get(field);
    const compare = whereOp[op];
    // "in" without a list matches nothing, "not-in" everything that has the field: memory knows.
    const isComplete = op === OP.IN || op === OP.NOT_IN ? Array.isArray(value) : true;
    if (column && compare && isComplete) return [Q.where(column, compare(sanitizeValue(value) as never))];
    rest.where = [...(rest.where ?? []), { field, op, value }];
    return [];
  });

const getOrderByQueries = (columns: Columns, { orderBy = [] }: QueryParts, rest: Rest) => {
  if (isEveryOrderByFieldMapped(columns, orderBy)) {
    return orderBy.map(({ field, direction }) => Q.sortBy(columns.get(field)!, direction));
  }
  rest.orderBy = orderBy;
  return [];
};

const getFilterQueries = (columns: Columns, { orderBy = [], ...cursors }: QueryParts, rest: Rest) =>
  CURSORS.flatMap(cursor => {
    const values = cursors[cursor] ?? [];
    if (isEveryOrderByFieldMapped(columns, orderBy)) {
      return orderBy.slice(0, values.length).map(({ field, direction }, place) => {
        const compare = cursorOps[direction][cursor];
        return Q.where(columns.get(field)!, compare(sanitizeValue(values[place]) as Comparable));
      });
    }
    if (values.length) rest[cursor] = values;
    return [];
  });

/** A limit counts documents that meet the whole query, so it comes after everything that is left for memory. */
const getLimitQueries = ({ limit, limitToLast }: QueryParts, rest: Rest) => {
  if (limitToLast) rest.limitToLast = limitToLast;
  if (!limit) return [];
  if (!Object.keys(rest).length) return [Q.take(limit)];
  rest.limit = limit;
  return [];
};

const isEveryOrderByFieldMapped = (columns: Columns, orderBy: Ordering[]) =>
  orderBy.every(({ field }) => columns.has(field));

export const getRowQueryAndUnresolvedQuery = (fields: CollectionField[] | undefined, query: QueryObj) => {
  const parts = query.toJSON();
  const columns = new Map(fields?.map(field => [field.name, field.column]));
  const rest: Rest = {};
  const rowQuery: Condition[] = [
    ...getWhereQueries(columns, parts, rest),
    ...getOrderByQueries(columns, parts, rest),
    ...getFilterQueries(columns, parts, rest),
    ...getLimitQueries(parts, rest),
  ];
  const hasRest = Object.keys(rest).length > 0;
  return { rowQuery, unresolvedQuery: hasRest ? queryObj(query.getPath(), rest) : undefined };
};

/** Native conditions may name a mapped field in place of its column. */
export const getMappedQueries = (fields: CollectionField[] | undefined, conditions: Condition[] = []) =>
  conditions.map(condition => {
    const column =
      condition.type === 'where' && fields?.find(field => field.name === condition.column)?.column;
    return column ? { ...condition, column } : condition;
  });
