import { invalid } from './fault';
import { type Condition, type Field, type Filter, isArrayCondition, NAME, type Range } from './filter';
import { encodeValue, turnOver } from './order';
import { type Cursor, cursorBounds, type Query } from './query';

/** One component of an index. "element" makes an entry for each element of a list. */
export interface Part {
  field: Field;
  kind: 'up' | 'down' | 'element';
}

/** A stretch of one index that holds the results in the order of the query. */
export interface Plan {
  parts: Part[];
  from: Buffer;
  to: Buffer;
  backwards: boolean;
  /** False when some of the documents found there may not match after all. */
  exact: boolean;
}

const MAX_BRANCHES = 100;

interface Choice {
  condition: Condition;
  range?: Range;
}

/**
 * An index begins with the fields that must equal something and goes on with those that order the result. So its
 * matching entries lie side by side, and a query reads about as many documents as it returns. Each alternative
 * ("or", "in", "not equal") is a stretch of its own.
 */
export const planQuery = (query: Query): Plan[] =>
  branches(query.filter, query.order[0]?.field.text).flatMap(branch => planBranch(query, branch) ?? []);

/** Reads all documents of the collection. */
export const planEverything = (): Plan => ({
  parts: [{ field: { text: NAME, path: [NAME] }, kind: 'up' }],
  from: Buffer.of(0),
  to: Buffer.of(255),
  backwards: false,
  exact: false,
});

const branches = (filter: Filter | undefined, first: string | undefined): Choice[][] => {
  if (!filter) return [[]];
  if ('any' in filter) return limited(filter.any.flatMap(inner => branches(inner, first)));
  if ('all' in filter) {
    let product: Choice[][] = [[]];
    for (const inner of filter.all) {
      const choices = branches(inner, first);
      product = limited(product.flatMap(branch => choices.map(choice => [...branch, ...choice])));
    }
    return product;
  }
  const { ranges, field } = filter;
  // Several stretches help only in the field that the index is ordered by.
  const split = ranges.length < 2 || field.text === first || ranges.every(range => range.only);
  return split ? ranges.map(range => [{ condition: filter, range }]) : [[{ condition: filter }]];
};

const limited = (all: Choice[][]) => {
  if (all.length > MAX_BRANCHES) throw invalid('The query has too many alternatives.');
  return all;
};

const planBranch = (query: Query, branch: Choice[]): Plan | undefined => {
  const values = new Map<string, Range & { field: Field }>();
  let element: (Range & { field: Field }) | undefined;
  let exact = !(query.group && query.parent);
  for (const { condition, range } of branch) {
    const { field } = condition;
    if (!range || (isArrayCondition(condition) && element)) exact = false;
    else if (isArrayCondition(condition)) element = { ...range, field };
    else {
      const both = intersect(values.get(field.text), range);
      if (!both) return undefined;
      values.set(field.text, { ...both, field });
    }
  }

  const named = values.get(NAME);
  const equal = named?.only ? [named] : [...values.values()].filter(range => range.only).sort(byField);
  if (named?.only && branch.length > 1) exact = false;
  if (named?.only) element = undefined;
  const fixed = new Map(equal.map(range => [range.field.text, range.only]));
  const order = named?.only ? [] : query.order.filter(({ field }) => !fixed.has(field.text));

  /** Leaves out the fields that are settled. Undefined when that changes what the cursor means. */
  const reduce = (cursor: Cursor | undefined): Cursor | undefined => {
    const differs = cursor?.values.some((value, i) => {
      const only = fixed.get(query.order[i]?.field.text ?? '');
      return named?.only ?? (only && !only.equals(encodeValue(value)));
    });
    if (!cursor || differs) {
      if (cursor) exact = false;
      return undefined;
    }
    return {
      ...cursor,
      values: cursor.values.filter((_, i) => !fixed.has(query.order[i]?.field.text ?? '')),
    };
  };
  const bounds = cursorBounds(order, { start: reduce(query.start), end: reduce(query.end) });

  const [first] = order;
  const backwards = first?.descending ?? false;
  const inner = first && values.get(first.field.text);
  const stretch = inner && backwards ? { from: turnOver(inner.to), to: turnOver(inner.from) } : inner;
  const both = intersect(stretch, bounds);
  if (!both) return undefined;
  if ([...values.values()].some(range => range !== inner && !fixed.has(range.field.text))) exact = false;

  // "Newest first" and "oldest first" are one index, read from either end.
  const { from, to } = backwards ? { from: turnOver(both.to), to: turnOver(both.from) } : both;
  const start = Buffer.concat(
    [...equal, ...(element ? [element] : [])].map(range => range.only ?? Buffer.of()),
  );
  return {
    parts: [
      ...equal.map(({ field }): Part => ({ field, kind: 'up' })),
      ...(element ? [{ field: element.field, kind: 'element' } as const] : []),
      ...order.map(
        ({ field, descending }): Part => ({ field, kind: descending === backwards ? 'up' : 'down' }),
      ),
    ],
    from: Buffer.concat([start, from]),
    to: Buffer.concat([start, to]),
    backwards,
    exact,
  };
};

const byField = (a: { field: Field }, b: { field: Field }) => (a.field.text < b.field.text ? -1 : 1);
const intersect = (a: Range | undefined, b: Range): Range | undefined => {
  if (!a) return b;
  const from = Buffer.compare(a.from, b.from) > 0 ? a.from : b.from;
  const to = Buffer.compare(a.to, b.to) < 0 ? a.to : b.to;
  return Buffer.compare(from, to) < 0 ? { from, to, only: a.only ?? b.only } : undefined;
};
