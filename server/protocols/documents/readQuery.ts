/*
 * Turns a query as the client sends it into the `Query` that the store runs, and throws on what it
 * cannot accept. `readQuery` goes from the collection to the filter, then the order, then the
 * cursors; each step may need the one before, as a cursor value belongs to the order at the same
 * position. Filters are read recursively, with one counter shared by the whole tree. Operands of
 * filters and cursors both pass through `readOperand`, so that names of documents take the same
 * form in either.
 */
import { invalid } from '../../store/documents/fault';
import {
  createCondition,
  type Field,
  type Filter,
  NAME,
  OPERATORS,
  type Operator,
  toField,
} from '../../store/documents/filter';
import { type Cursor, completeOrder, type Order, type Query } from '../../store/documents/query';
import { NULL, type Value } from '../../store/documents/value';
import { readCount, readFieldPath, readList, readObject, readPath, readText, readValue } from './readValue';

/**
 * Operators whose operand must be a list; `readFilter` checks its length.
 */
const LISTS = ['IN', 'NOT_IN', 'ARRAY_CONTAINS_ANY'];
const MAX_LIST = 30;
const MAX_DEPTH = 20;
/**
 * Composite filters count too: an AND around 99 comparisons makes 100 and passes, one around 100
 * does not.
 */
const MAX_CONDITIONS = 100;

/**
 * Tests without an operand become ordinary comparisons with a fixed value, so the store needs no
 * operators of their own for them.
 */
const UNARY: Record<string, [Operator, Value]> = {
  IS_NULL: ['EQUAL', NULL],
  IS_NOT_NULL: ['NOT_EQUAL', NULL],
  IS_NAN: ['EQUAL', { doubleValue: 'NaN' }],
  IS_NOT_NAN: ['NOT_EQUAL', { doubleValue: 'NaN' }],
};

/** `parent` is the path of the document that the collection lies below; empty for the root. */
export const readQuery = (parent: string, sentQuery: unknown): Query => {
  const sent = readObject(sentQuery, 'A query');
  const from = readList(sent.from, 'from');
  if (from.length !== 1) throw invalid('A query must name one collection.');
  const { collectionId, allDescendants } = readObject(from[0], 'from');
  const collection = collectionId === undefined ? undefined : readText(collectionId, 'collectionId');
  // The id is a single part of a path, hence no slash. An absent id gets past this line, and the
  // next accepts it only together with `allDescendants`.
  if (collection === '' || collection?.includes('/')) throw invalid('Invalid collectionId.');
  if (collection === undefined && allDescendants !== true) throw invalid('A query must name a collection.');

  const filter = sent.where ? readFilter(sent.where, { conditions: 0 }) : undefined;
  // The cursors below are read against this completed order, not just the orders that were sent,
  // so it has to come first.
  const order = completeOrder(readList(sent.orderBy, 'orderBy').map(readOrder), filter);
  return {
    parent,
    collection,
    group: allDescendants === true,
    filter,
    order,
    start: readCursor(sent.startAt, order),
    end: readCursor(sent.endAt, order),
    offset: readCount(sent.offset, 'offset') ?? 0,
    limit: readCount(sent.limit, 'limit'),
  };
};

const readField = (sent: unknown): Field => toField(readFieldPath(readObject(sent, 'A field').fieldPath));

/**
 * Any direction but 'DESCENDING', also an absent one, means ascending.
 */
const readOrder = (sent: unknown): Order => {
  const { field, direction } = readObject(sent, 'An order');
  return { field: readField(field), descending: direction === 'DESCENDING' };
};

/**
 * `seen` is one object for all branches, so many small branches cannot add up past the limit.
 * `depth` counts only the way down to this filter, and the outermost has 0.
 */
const readFilter = (sent: unknown, seen: { conditions: number }, depth = 0): Filter => {
  const { compositeFilter, fieldFilter, unaryFilter } = readObject(sent, 'A filter');
  if (depth > MAX_DEPTH || ++seen.conditions > MAX_CONDITIONS) throw invalid('The filter is too large.');
  if (compositeFilter) {
    const { op, filters } = readObject(compositeFilter, 'A composite filter');
    const all = readList(filters, 'filters').map(inner => readFilter(inner, seen, depth + 1));
    return op === 'OR' ? { any: all } : { all };
  }
  if (unaryFilter) {
    const { field, op } = readObject(unaryFilter, 'A unary filter');
    // `hasOwn` keeps a word such as 'constructor' from finding something that every object
    // inherits. The empty list leaves both names undefined, which the next line refuses.
    const [operator, value] = (Object.hasOwn(UNARY, String(op)) && UNARY[String(op)]) || [];
    if (!operator || !value) throw invalid(`Unknown operator: ${String(op).slice(0, 40)}`);
    return createCondition(readField(field), operator, value);
  }
  const { field: sentField, op, value: sentValue } = readObject(fieldFilter, 'A field filter');
  const operator = OPERATORS.find(known => known === op);
  if (!operator) throw invalid(`Unknown operator: ${String(op).slice(0, 40)}`);
  const field = readField(sentField);
  const value = readOperand(sentValue, field);
  // An operand that is no list counts as 0 values and is refused here as well.
  if (LISTS.includes(operator)) {
    const count = value.arrayValue?.values?.length ?? 0;
    if (count < 1 || count > MAX_LIST)
      throw invalid(`'${operator}' needs a list of 1 to ${MAX_LIST} values.`);
  }
  return createCondition(field, operator, value);
};

const readCursor = (sent: unknown, order: Order[]): Cursor | undefined => {
  if (!sent) return undefined;
  const { values, before } = readObject(sent, 'A cursor');
  const all = readList(values, 'Cursor values');
  // Fewer values than orders are fine and bind only the first orders. With more, `order[i]` below
  // would be undefined and the value would have no field.
  if (all.length > order.length) throw invalid('The cursor has more values than the query has orders.');
  return {
    before: before === true,
    values: all.map((value, i) => readOperand(value, order[i]?.field)),
  };
};

/** Names of documents are compared by their path, whatever the project is called. */
const readOperand = (sent: unknown, field: Field | undefined): Value => {
  const value = readValue(sent);
  if (field?.text !== NAME) return value;
  const relative = (one: Value): Value => {
    if (one.referenceValue === undefined)
      throw invalid('__name__ can only be compared with names of documents.');
    return { referenceValue: readPath(one.referenceValue, true) };
  };
  // For `__name__`, 'projects/P/databases/D/documents/a/b' becomes 'a/b', whether it stands alone
  // or in a list.
  return value.arrayValue
    ? { arrayValue: { values: (value.arrayValue.values ?? []).map(relative) } }
    : relative(value);
};
