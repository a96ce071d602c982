/** Conditions on the columns of a table, for queries that need more than a query description can say. */
import type { SqlValue } from './driver/types';

export type Comparable = SqlValue | boolean | Date;

interface Comparison {
  sql: string;
  value: Comparable | Comparable[];
}

export type Condition =
  | { type: 'where'; column: string; comparison: Comparison }
  | { type: 'or' | 'and'; conditions: Condition[] }
  | { type: 'sortBy'; column: string; direction: 'asc' | 'desc' }
  | { type: 'take'; count: number };

/** SQLite's own "like" knows the capitals of a to z alone; here a letter is the set of its two forms. */
const toGlob = (pattern: string) =>
  Array.from(pattern, sign => {
    if (sign === '%') return '*';
    if (sign === '_') return '?';
    const forms = [sign.toLowerCase(), sign.toUpperCase()].filter(form => [...form].length === 1);
    return new Set(forms).size > 1 || '*?['.includes(sign) ? `[${forms.join('')}]` : sign;
  }).join('');

const LISTED = '(select value from json_each(?))';

export const Q = {
  where: (column: string, comparison: Comparison): Condition => ({ type: 'where', column, comparison }),
  or: (...conditions: Condition[]): Condition => ({ type: 'or', conditions }),
  and: (...conditions: Condition[]): Condition => ({ type: 'and', conditions }),
  sortBy: (column: string, direction: 'asc' | 'desc' = 'asc'): Condition => ({
    type: 'sortBy',
    column,
    direction,
  }),
  take: (count: number): Condition => ({ type: 'take', count }),
  asc: 'asc',
  desc: 'desc',

  eq: (value: Comparable): Comparison => ({ sql: value === null ? 'is ?' : '= ?', value }),
  /** An empty column differs from every value. */
  notEq: (value: Comparable): Comparison => ({ sql: 'is not ?', value }),
  oneOf: (value: Comparable[]): Comparison => ({ sql: `in ${LISTED}`, value }),
  /** An empty column is none of anything: its row stays out. */
  notIn: (value: Comparable[]): Comparison => ({ sql: `not in ${LISTED}`, value }),
  lt: (value: Comparable): Comparison => ({ sql: '< ?', value }),
  lte: (value: Comparable): Comparison => ({ sql: '<= ?', value }),
  gt: (value: Comparable): Comparison => ({ sql: '> ?', value }),
  gte: (value: Comparable): Comparison => ({ sql: '>= ?', value }),
  /** "%" stands for any text, "_" for any character. Capitals count as small letters, in every alphabet. */
  like: (value: string): Comparison => ({ sql: 'glob ?', value: toGlob(value) }),
  notLike: (value: string): Comparison => ({ sql: 'not glob ?', value: toGlob(value) }),
  /** Makes a user's text safe inside a pattern: what is no letter or digit matches any character. */
  sanitizeLikeString: (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '_'),
} as const;

export interface Selection {
  /** Follows "from table". */
  sql: string;
  args: SqlValue[];
}

const toSqlValue = (value: Comparable): SqlValue =>
  value instanceof Date ? value.getTime() : typeof value === 'boolean' ? Number(value) : value;

/** Columns are checked against the table's own: names may come from data, and SQLite takes an unknown one for a text. */
export const toSql = (conditions: Condition[], columns: readonly string[]): Selection => {
  const args: SqlValue[] = [];

  const quote = (column: string) => {
    if (!columns.includes(column)) throw new Error(`No column ${column}`);
    return `"${column}"`;
  };

  const test = (condition: Condition): string => {
    if (condition.type === 'where') {
      const { sql, value } = condition.comparison;
      args.push(Array.isArray(value) ? JSON.stringify(value.map(toSqlValue)) : toSqlValue(value));
      return `${quote(condition.column)} ${sql}`;
    }
    if (condition.type === 'or' || condition.type === 'and') {
      if (!condition.conditions.length) return condition.type === 'or' ? 'false' : 'true';
      return `(${condition.conditions.map(test).join(` ${condition.type} `)})`;
    }
    throw new Error(`${condition.type} inside a group of conditions`);
  };

  const tests: string[] = [];
  const sorts: string[] = [];
  let take: number | undefined;
  for (const condition of conditions) {
    if (condition.type === 'sortBy') {
      sorts.push(quote(condition.column) + (condition.direction === 'desc' ? ' desc' : ''));
    } else if (condition.type === 'take') take = condition.count;
    else tests.push(test(condition));
  }

  let sql = '';
  if (tests.length) sql += ` where ${tests.join(' and ')}`;
  // Without a wish the oldest row comes first: else the order would change with the index that SQLite picks.
  sql += ` order by ${sorts.join(', ') || 'rowid'}`;
  if (take !== undefined) {
    sql += ' limit ?';
    args.push(take);
  }
  return { sql, args };
};
