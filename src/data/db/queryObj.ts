/** The one description of a query. Its text form is canonical: the order in which filters were added does not count. */
import cloneDeepWith from 'lodash/cloneDeepWith';
import isPlainObject from 'lodash/isPlainObject';
import type { Direction, Op } from './vocabulary';

export const REF_KINDS = {
  DOC: 'DOC',
  COLLECTION: 'COLLECTION',
  COLLECTION_GROUP: 'COLLECTION_GROUP',
  DB_REF: 'DB_REF',
  BATCH: 'BATCH',
  QUERY: 'QUERY',
  TRANSACTION: 'TRANSACTION',
} as const;

export interface Filter {
  field: string;
  op: Op;
  value: unknown;
}

export interface Ordering {
  field: string;
  direction: Direction;
}

/**
 * The order of the names counts: `toText` writes the cursors in it, so reordering them changes the
 * text and hash of queries with several cursors.
 */
export const CURSORS = ['startAt', 'startAfter', 'endAt', 'endBefore'] as const;
export type Cursor = (typeof CURSORS)[number];

export interface QueryParts extends Partial<Record<Cursor, unknown[]>> {
  from: string;
  isCollectionGroup?: boolean;
  where?: Filter[];
  orderBy?: Ordering[];
  limit?: number;
  limitToLast?: number;
}

/** The builders give a new description each and leave the one that they are called on as it was. */
export interface QueryObj {
  where(field: string, op: Op, value: unknown): QueryObj;
  orderBy(field: string, direction?: Direction): QueryObj;
  startAt(...values: unknown[]): QueryObj;
  startAfter(...values: unknown[]): QueryObj;
  endAt(...values: unknown[]): QueryObj;
  endBefore(...values: unknown[]): QueryObj;
  limit(count: number): QueryObj;
  limitToLast(count: number): QueryObj;
  getPath(): string;
  toString(): string;
  toJSON(): QueryParts;
  hashCode(): string;
  isEqual(other: unknown): boolean;
  isEmpty(): boolean;
  clone(): QueryObj;
  isPaginated(): boolean;
  isLimited(): boolean;
  haveInequality(): boolean;
}

/**
 * "not-in" is not among them, so a query with that operator alone does not report an inequality.
 */
const INEQUALITIES: readonly string[] = ['<', '<=', '>', '>=', '!='] satisfies Op[];

type Builders = Pick<QueryObj, 'where' | 'orderBy' | 'limit' | 'limitToLast' | Cursor>;

/** `make` makes the query of the changed parts. */
export const createBuilders = <Query>(
  parts: Partial<QueryParts>,
  make: (parts: Partial<QueryParts>) => Query,
) => {
  // A shallow merge: untouched parts are shared between the old and the new query, so lists must
  // be replaced and never pushed to.
  const change = (changed: Partial<QueryParts>) => make({ ...parts, ...changed });
  return {
    // Filters and orderings add up over several calls, whereas cursors and limits replace what was
    // set before.
    where: (field, op, value) => change({ where: [...(parts.where ?? []), { field, op, value }] }),
    orderBy: (field, direction = 'asc') =>
      change({ orderBy: [...(parts.orderBy ?? []), { field, direction }] }),
    startAt: (...startAt) => change({ startAt }),
    startAfter: (...startAfter) => change({ startAfter }),
    endAt: (...endAt) => change({ endAt }),
    endBefore: (...endBefore) => change({ endBefore }),
    limit: limit => change({ limit }),
    limitToLast: limitToLast => change({ limitToLast }),
  } satisfies { [Name in keyof Builders]: (...args: Parameters<Builders[Name]>) => Query };
};

/**
 * The path is spread last and wins over a `from` in `initial`. Lists in `initial` are taken over
 * without a copy, so whoever passes them must not change them afterwards.
 */
export const queryObj = (path: string, initial?: Partial<QueryParts>): QueryObj => {
  const parts: QueryParts = { ...initial, from: path };
  // Filled at the first `hashCode` and never reset. This holds because builders make new queries
  // and `toJSON` hands out a copy, which leaves `parts` unchanged.
  let hash: string | undefined;

  return {
    ...createBuilders(parts, changed => queryObj(path, changed)),
    getPath: () => parts.from,
    toString: () => toText(parts),
    toJSON: () => copy(parts),
    hashCode: () => (hash ??= hashText(toText(parts))),
    // Compares the canonical texts and not the hashes, so a hash collision cannot make two queries
    // equal.
    isEqual(other) {
      if (other === this) return true;
      return isDescription(other) && toText(parts) === other.toString();
    },
    // Any part other than undefined counts here, even a limit of 0 or a false flag that the text
    // leaves out.
    isEmpty: () => Object.entries(parts).every(([name, part]) => name === 'from' || part === undefined),
    clone: () => queryObj(path, copy(parts)),
    // A cursor counts as soon as its list exists, even an empty one; a limit counts only when it
    // is not 0.
    isPaginated: () => Boolean(parts.limit || parts.limitToLast || CURSORS.some(cursor => parts[cursor])),
    isLimited: () => Boolean(parts.limit || parts.limitToLast),
    haveInequality: () => Boolean(parts.where?.some(({ op }) => INEQUALITIES.includes(op))),
  };
};

/** References and snapshots among the values hang on their client: they stay what they are. */
const copy = (parts: QueryParts): QueryParts =>
  cloneDeepWith(parts, (value: unknown) => {
    const isRecord =
      typeof value !== 'object' || Array.isArray(value) || value instanceof Date || isPlainObject(value);
    // Undefined tells lodash to go on cloning, and any other result is taken as the finished copy.
    // Null also comes this way and stays null.
    return isRecord ? undefined : value;
  });

/**
 * Query descriptions carry `toString` as a property of their own. Plain records, lists and dates
 * only inherit theirs and are turned away.
 */
const isDescription = (value: unknown): value is { toString(): string } =>
  typeof value === 'object' && value !== null && Object.hasOwn(value, 'toString');

const toText = ({ from, isCollectionGroup, where, orderBy, limit, limitToLast, ...cursors }: QueryParts) => {
  // `map` makes a new list, so sorting it leaves the query's own order alone. Rebuilding each
  // filter also fixes the order of its keys in the text.
  const filters = where?.map(({ field, op, value }) => ({ field, op, value })).sort(byFilter);
  const orderings = orderBy?.map(({ field, direction }) => ({ field, direction }));
  // The order of these keys is the order in the text, whichever builder was called first.
  const record = {
    from,
    isCollectionGroup,
    where: filters,
    orderBy: orderings,
    ...Object.fromEntries(CURSORS.map(name => [name, cursors[name]?.map(cursorValue)])),
    limit,
    limitToLast,
  };
  // Drops undefined, false and 0, so an explicit default gives the same text as a part never set.
  // An empty list is kept.
  return JSON.stringify(Object.fromEntries(Object.entries(record).filter(([, part]) => part)));
};

const order = (a: unknown, b: unknown) => {
  if (a === b) return 0;
  // Values of one field and operator may be lists, dates or records: their texts order them all.
  const [left, right] =
    typeof a === typeof b && typeof a !== 'object' ? [a, b] : [JSON.stringify(a), JSON.stringify(b)];
  return (left as string) < (right as string) ? -1 : (left as string) > (right as string) ? 1 : 0;
};
/**
 * A result of 0 passes the decision on: field first, then operator, then value.
 */
const byFilter = (a: Filter, b: Filter) =>
  order(a.field, b.field) || order(a.op, b.op) || order(a.value, b.value);

/** A document or a snapshot of one, standing for its place, becomes its path. */
const cursorValue = (value: unknown) => {
  const place = value as { path?: unknown; ref?: { path?: unknown } } | null | undefined;
  // Values without a path, such as 0, "me" or null, fall through both steps and return unchanged.
  return place?.path || place?.ref?.path || value;
};

/** 53 bits (cyrb53): kept query rows and shared listeners are found by it, so two queries must not meet. */
const hashText = (text: string) => {
  // Two 32-bit halves take in the same characters with different multipliers; `Math.imul` keeps
  // each product within 32 bits.
  let high = 0xdeadbeef;
  let low = 0x41c6ce57;
  for (let at = 0; at < text.length; at++) {
    const unit = text.charCodeAt(at);
    high = Math.imul(high ^ unit, 2654435761);
    low = Math.imul(low ^ unit, 1597334677);
  }
  // The order matters: the next line mixes in the `high` that was just changed here.
  high = Math.imul(high ^ (high >>> 16), 2246822507) ^ Math.imul(low ^ (low >>> 13), 3266489909);
  low = Math.imul(low ^ (low >>> 16), 2246822507) ^ Math.imul(high ^ (high >>> 13), 3266489909);
  // The lower 21 bits of `low` go above the 32 bits of `high`, 53 in all, which a number still
  // holds exactly. `>>> 0` makes `high` unsigned, since a negative one would be subtracted.
  return (4294967296 * (2097151 & low) + (high >>> 0)).toString(36);
};
