/*
 * Answers single requests for reading, committing, querying and aggregating. Each entry of `REST`
 * gets the whole call, checks the client's rights through `access` or passes it on to
 * `commitWrites`, and returns plain objects in the form the client expects. Both kinds of query go
 * through `openQuery`, which refuses before the store runs anything. In a transaction, `batchGet`
 * and `runQuery` note in `log` what they read, and `commit` later asks that log whether it still
 * holds.
 */
import type { DocumentStore } from '../../store/documents';
import { Fault, invalid } from '../../store/documents/fault';
import type { Query } from '../../store/documents/query';
import type { ReadLog } from '../../store/documents/readLog';
import {
  getField,
  isNumber,
  NULL,
  parseFieldPath,
  toDouble,
  toNumber,
  type Value,
} from '../../store/documents/value';
import { type Access, DENIED } from './access';
import { commitWrites } from './commit';
import { readQuery } from './readQuery';
import { readDocumentPath, readList, readObject, readText } from './readValue';
import { readWrites } from './readWrite';
import { formatDocument, formatTime } from './wire';

export interface RestCall {
  store: DocumentStore;
  access: Access;
  /** "projects/P/databases/D/documents" */
  root: string;
  /** The document or root that the call names. */
  parent: string;
  body: Record<string, unknown>;
  /** Notes what a transaction reads. */
  log?: ReadLog;
}

/** The calls that the official client makes without a stream. */
export const REST: Record<string, (call: RestCall) => unknown> = {
  batchGet: ({ store, access, root, body, log }) => {
    // Taken before the documents are read: a commit in between can make them newer than this time,
    // but not older.
    const readTime = formatTime(store.last());
    // Each once: a short question must not have an endless answer.
    return [...new Set(readList(body.documents, 'documents'))].map(name => {
      const path = readDocumentPath(name);
      const document = store.get(path);
      // Asked for absent documents too, so that 'missing' is told only to those who may read the
      // path. One refusal fails the whole call.
      if (!access.mayRead(path, document)) throw new Fault('PERMISSION_DENIED', DENIED);
      log?.document(path, document);
      return document ? { found: formatDocument(root, document), readTime } : { missing: name, readTime };
    });
  },
  commit: ({ store, access, body, log }) =>
    commitWrites(store, access, readWrites(body.writes), () => {
      // Without a log there is nothing to compare and the commit goes ahead. ABORTED is the status
      // on which the client runs its transaction again.
      if (log && !log.isFresh())
        throw new Fault('ABORTED', 'Too much contention on these documents. Please try again.');
    }),
  runQuery: call => {
    const readTime = formatTime(call.store.last());
    const query = openQuery(call, call.body.structuredQuery);
    const documents = call.store.run(query);
    call.log?.query(query, documents);
    // Without this entry an empty result would carry no read time at all.
    if (!documents.length) return [{ readTime }];
    return documents.map(document => ({ document: formatDocument(call.root, document), readTime }));
  },
  runAggregationQuery: call => {
    const sent = readObject(call.body.structuredAggregationQuery, 'structuredAggregationQuery');
    const query = openQuery(call, sent.structuredQuery);
    const fields = readList(sent.aggregations, 'aggregations').map((one, i) => {
      const aggregation = readObject(one, 'An aggregation');
      // Unnamed results are called by position, from `field_1` on. If two share an alias, the
      // later one replaces the earlier in `fromEntries`.
      const alias = typeof aggregation.alias === 'string' ? aggregation.alias : `field_${i + 1}`;
      return [alias, aggregate(call.store, query, aggregation)];
    });
    return [
      { result: { aggregateFields: Object.fromEntries(fields) }, readTime: formatTime(call.store.last()) },
    ];
  },
};

const openQuery = ({ access, parent }: RestCall, sent: unknown): Query => {
  const query = readQuery(parent, sent);
  // The right is decided for the query as a whole, not for each document that it finds.
  if (!access.mayQuery(query)) throw new Fault('PERMISSION_DENIED', DENIED);
  return query;
};

const aggregate = (
  store: DocumentStore,
  query: Query,
  { count, sum, avg }: Record<string, unknown>,
): Value => {
  // Counting needs only the length of the list; sums and averages need the fields and therefore
  // run the query.
  if (count) return { integerValue: String(store.list(query).length) };
  // If neither `sum` nor `avg` was sent, this throws, as undefined is no object.
  const { field } = readObject(sum ?? avg, 'An aggregation');
  const path = parseFieldPath(readText(readObject(field, 'field').fieldPath, 'fieldPath'));
  if (!path) throw invalid('Invalid field path.');
  // Documents whose field is no number are left out of the divisor as well: 1, 'x' and 4 have the
  // average 2.5.
  const values = store.run(query).flatMap(({ fields }) => {
    const value = getField(fields, path);
    return isNumber(value) ? [value] : [];
  });
  const total = values.reduce((rest, value) => rest + toNumber(value), 0);
  if (avg) return values.length ? toDouble(total / values.length) : NULL;
  // A sum stays an integer only if every part is one and the total is exact: 1 and 2 give '3', 1
  // and 0.5 give a double. No values at all give the integer '0', whereas their average is null.
  const isWhole = values.every(value => value.integerValue !== undefined) && Number.isSafeInteger(total);
  return isWhole ? { integerValue: String(total) } : toDouble(total);
};
