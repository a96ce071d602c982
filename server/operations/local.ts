import type { DocumentStore } from '../store/documents';
import { createCondition, NAME, type Operator, toField } from '../store/documents/filter';
import { isDocumentPath } from '../store/documents/path';
import { toPlain, valueFromPlain } from '../store/documents/plain';
import {
  completeOrder,
  lastName,
  parentOf,
  type StoredDocument,
  type Query as StoredQuery,
} from '../store/documents/query';
import { createReadLog, type ReadLog } from '../store/documents/readLog';
import type { Write } from '../store/documents/write';
import type { Cloud, Comparison, Found, ListingSearch, Query, Reader, Transaction } from './cloud';
import { writeSet, writeUpdate } from './localWrites';

interface LocalCloudParts extends Omit<Cloud, keyof Reader | 'transaction' | 'findListings'> {
  documents: DocumentStore;
  searchListings: (search: ListingSearch) => StoredDocument[];
  /** Runs each transaction twice and drops the first result: shows those that cannot bear what production may do. */
  rehearse?: () => boolean;
}

/** Something that the transaction had read was changed by another before its end. */
class Outdated extends Error {}

/** What operations may use, on this server's own store. */
export const createLocalCloud = ({
  documents,
  searchListings,
  rehearse,
  ...others
}: LocalCloudParts): Cloud => {
  const createReader = (log?: ReadLog): Reader => ({
    get: async path => {
      const document = documents.get(checkPath(path));
      log?.document(path, document);
      return document && toPlain(document.fields);
    },
    query: async asked => {
      const query = toStoredQuery(asked);
      const results = documents.run(query);
      log?.query(query, results);
      return results.map(toFound);
    },
  });

  const attempt = async <T>(run: (transaction: Transaction) => Promise<T>) => {
    const log = createReadLog(documents);
    const reader = createReader(log);
    const writes: Write[] = [];
    const checkOrder = () => {
      if (writes.length) throw new Error('A transaction must read everything before its first write');
    };
    const result = await run({
      get: async path => {
        checkOrder();
        return await reader.get(path);
      },
      query: async query => {
        checkOrder();
        return await reader.query(query);
      },
      set: (path, data, merge = false) => void writes.push(writeSet(checkPath(path), data, merge)),
      update: (path, changes) => void writes.push(writeUpdate(checkPath(path), changes)),
      remove: path => void writes.push({ kind: 'delete', path: checkPath(path), fields: {}, transforms: [] }),
    });
    return { log, writes, result };
  };

  return {
    ...createReader(),
    ...others,
    findListings: async search => searchListings(search).map(toFound),
    /** Takes no lock: of two rivals the first to end wins, and the other runs again. */
    async transaction(run) {
      if (rehearse?.()) await attempt(run);
      for (;;) {
        const { log, writes, result } = await attempt(run);
        const first = () => {
          if (!log.isFresh()) throw new Outdated();
        };
        try {
          if (writes.length) documents.commit(writes, { first });
          else first();
          return result;
        } catch (error) {
          if (!(error instanceof Outdated)) throw error;
        }
      }
    },
  };
};

const toFound = ({ path, fields }: StoredDocument): Found => ({
  path,
  id: lastName(path),
  data: toPlain(fields),
});

const checkPath = (path: string) => {
  if (!isDocumentPath(path)) throw new TypeError(`Not the path of a document: ${path}`);
  return path;
};

const OPERATORS: Record<Comparison, Operator> = {
  '==': 'EQUAL',
  '!=': 'NOT_EQUAL',
  '<': 'LESS_THAN',
  '<=': 'LESS_THAN_OR_EQUAL',
  '>': 'GREATER_THAN',
  '>=': 'GREATER_THAN_OR_EQUAL',
  in: 'IN',
  'not-in': 'NOT_IN',
  'array-contains': 'ARRAY_CONTAINS',
  'array-contains-any': 'ARRAY_CONTAINS_ANY',
};

const toStoredQuery = ({
  from,
  group = false,
  where = [],
  orderBy = [],
  after,
  limit,
}: Query): StoredQuery => {
  const field = (name: string) => toField(name.split('.'));
  const filter = {
    all: where.map(([name, comparison, value]) =>
      createCondition(field(name), OPERATORS[comparison], valueFromPlain(value)),
    ),
  };
  const order = completeOrder(
    orderBy.map(([name, direction]) => ({ field: field(name), descending: direction === 'desc' })),
    filter,
  );
  const values = after?.map((value, i) =>
    order[i]?.field.text === NAME ? { referenceValue: String(value) } : valueFromPlain(value),
  );
  return {
    parent: group ? '' : parentOf(from),
    collection: lastName(from),
    group,
    filter,
    order,
    start: values && { values, before: false },
    offset: 0,
    limit,
  };
};
