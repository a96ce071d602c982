import type { Database } from '../database';
import { asked } from './asked';
import { GROUP, type Indexes, prepareScans } from './indexes';
import { type Plan, planEverything, planQuery } from './plan';
import { matches, type Query, type StoredDocument, sortBy } from './query';
import { collectionPath, parseRow, type Row, type Rows } from './rows';

/** Answers queries from the indexes. */
export const createSearch = (database: Database, rows: Rows, indexes: Indexes) => {
  const getScan = prepareScans(database);

  /** The stretches of indexes that hold the results. `isSorted` when one of them alone has them in order. */
  const locate = (query: Query) => {
    const { collection = '', group } = query;
    const scope = group ? GROUP : rows.findCollection(collectionPath(query));
    if (scope === undefined) return { stretches: [], isSorted: true };
    const find = (plan: Plan) => ({ plan, scope, index: indexes.find(collection, group, plan.parts) });
    const stretches = planQuery(query).map(find);
    return stretches.some(({ index }) => index === undefined)
      ? { stretches: [find(planEverything())], isSorted: false }
      : { stretches, isSorted: stretches.length < 2 };
  };

  const run = (query: Query): StoredDocument[] => {
    const { offset, limit = Infinity, order } = query;
    asked.tell?.(query);
    const found = new Map<string, StoredDocument>();
    const take = (some: Iterable<Row>, isExact: boolean, most: number) => {
      let count = 0;
      for (const row of some) {
        const document = parseRow(row);
        if (!isExact && !matches(query, document)) continue;
        found.set(document.path, document);
        if (++count >= most) return;
      }
    };
    if (limit === 0) return [];
    let inOrder = false;
    if (query.collection === undefined) take(rows.eachBelow(query.parent), false, Infinity);
    else {
      const { stretches, isSorted } = locate(query);
      inOrder = isSorted;
      // Of several stretches in order, each may hold all the results; of one without order, the last may be the first.
      const most = isSorted || stretches.length > 1 ? offset + limit : Infinity;
      for (const { plan, scope, index = 0 } of stretches) {
        take(getScan(plan).documents.iterate(index, scope, plan.from, plan.to), plan.exact, most);
      }
    }
    const results = [...found.values()];
    if (!inOrder) sortBy(order, results);
    return results.slice(offset, offset + limit);
  };

  /** Spares reading the documents where an index alone knows the answer. */
  const list = (query: Query): number[] => {
    asked.tell?.(query);
    const { stretches = [], isSorted = false } = query.collection === undefined ? {} : locate(query);
    const [only] = stretches;
    if (!isSorted || !only?.plan.exact) return run(query).flatMap(({ path }) => rows.findId(path) ?? []);
    const { plan, scope, index = 0 } = only;
    return getScan(plan).numbers.all(index, scope, plan.from, plan.to, query.limit ?? -1, query.offset);
  };

  return { run, list };
};
