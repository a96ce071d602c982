import { invalid } from './fault';
import { type Condition, type Field, type Filter, isArrayCondition, NAME, type Range } from './filter';
import { encodeValue, turnOver } from './order';
import { type Cursor, cursorBounds, type Query } from './query';
import type { Value } from './value';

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

type FieldRange = Range & { field: Field };

interface Asked {
  /** By the names of their fields. */
  values: Map<string, FieldRange>;
  /** What a list must hold. */
  element?: FieldRange;
  /** False when the branch asks for more than that. */
  exact: boolean;
}

/** What the branch asks of each field; nothing when no document can answer it. */
const gather = (branch: Choice[]): Asked | undefined => {
  const asked: Asked = { values: new Map(), exact: true };
  const { values } = asked;
  for (const { condition, range } of branch) {
    const { field } = condition;
    if (!range || (isArrayCondition(condition) && asked.element)) asked.exact = false;
    else if (isArrayCondition(condition)) asked.element = { ...range, field };
    else {
      const both = intersect(values.get(field.text), range);
      if (!both) return undefined;
      values.set(field.text, { ...both, field });
    }
  }
  return asked;
};

const planBranch = (query: Query, branch: Choice[]): Plan | undefined => {
  const asked = gather(branch);
  if (!asked) return undefined;
  const ranges = [...asked.values.values()];
  // Whoever names the document needs no other field to find it.
  const named = ranges.find(({ field, only }) => only && field.text === NAME);
  const equal = named ? [named] : ranges.filter(({ only }) => only).sort(byField);
  const element = named ? undefined : asked.element;
  const fixed = new Map(equal.map(({ field, only }) => [field.text, only]));
  const order = named ? [] : query.order.filter(({ field }) => !fixed.has(field.text));

  /** Leaves out the fields that are settled. Nothing when that changes what the cursor means. */
  const reduce = ({ values, ...cursor }: Cursor): Cursor | undefined => {
    const fixedAt = (i: number) => fixed.get(query.order[i]?.field.text ?? '');
    const isOther = (value: Value, i: number) => fixedAt(i)?.equals(encodeValue(value)) === false;
    if (named ? values.length : values.some(isOther)) return undefined;
    return { ...cursor, values: values.filter((_, i) => !fixedAt(i)) };
  };
  const start = query.start && reduce(query.start);
  const end = query.end && reduce(query.end);
  const keepsCursors = !!start === !!query.start && !!end === !!query.end;

  const [first] = order;
  const backwards = first?.descending ?? false;
  const inner = first && asked.values.get(first.field.text);
  const stretch = inner && backwards ? { from: turnOver(inner.to), to: turnOver(inner.from) } : inner;
  const both = intersect(stretch, cursorBounds(order, { start, end }));
  if (!both) return undefined;

  // "Newest first" and "oldest first" are one index, read from either end.
  const { from, to } = backwards ? { from: turnOver(both.to), to: turnOver(both.from) } : both;
  const settled = Buffer.concat(
    [...equal, ...(element ? [element] : [])].map(({ only }) => only ?? Buffer.of()),
  );
  return {
    parts: [
      ...equal.map(({ field }): Part => ({ field, kind: 'up' })),
      ...(element ? [{ field: element.field, kind: 'element' } as const] : []),
      ...order.map(
        ({ field, descending }): Part => ({ field, kind: descending === backwards ? 'up' : 'down' }),
      ),
    ],
    from: Buffer.concat([settled, from]),
    to: Buffer.concat([settled, to]),
    backwards,
    exact:
      asked.exact &&
      keepsCursors &&
      !(query.group && query.parent) &&
      !(named && branch.length > 1) &&
      ranges.every(range => range === inner || fixed.has(range.field.text)),
  };
};

const byField = (a: { field: Field }, b: { field: Field }) => (a.field.text < b.field.text ? -1 : 1);
const intersect = (a: Range | undefined, b: Range): Range | undefined => {
  if (!a) return b;
  const from = Buffer.compare(a.from, b.from) > 0 ? a.from : b.from;
  const to = Buffer.compare(a.to, b.to) < 0 ? a.to : b.to;
  return Buffer.compare(from, to) < 0 ? { from, to, only: a.only ?? b.only } : undefined;
};
