import { Fault } from '../../store/documents/fault';
import { isObject } from '../http';
import { commitWrites } from './commit';
import { readList } from './readValue';
import { readWrites } from './readWrite';
import { REST, type RestCall } from './rest';
import type { createTransactions } from './transactions';
import { formatFailure } from './wire';

/** What server libraries call beside the REST calls of the client. Only tests let them in. */
const CALLS: typeof REST = {
  listCollectionIds: ({ store, parent }) => ({ collectionIds: store.collections(parent) }),
  /** Each write stands alone. */
  batchWrite: ({ store, access, body }) => {
    const results = readList(body.writes, 'writes').map(write => {
      try {
        return { result: commitWrites(store, access, readWrites([write])).writeResults[0], status: {} };
      } catch (error) {
        const { code, message } = formatFailure(error);
        return { result: {}, status: { code, message } };
      }
    });
    return { writeResults: results.map(one => one.result), status: results.map(one => one.status) };
  },
};

export const callAsAdministrator = async (
  transactions: ReturnType<typeof createTransactions>,
  method: string,
  call: RestCall,
): Promise<unknown> => {
  const { body } = call;
  if (method === 'beginTransaction') {
    return { transaction: await transactions.begin(isObject(body.options) && !!body.options.readOnly) };
  }
  if (method === 'rollback') {
    transactions.end(body.transaction);
    return {};
  }
  const answer = { ...REST, ...CALLS }[method];
  if (!answer) throw new Fault('UNIMPLEMENTED', `Unknown method: ${method}`);
  const started = isObject(body.newTransaction)
    ? await transactions.begin(!body.newTransaction.readWrite)
    : undefined;
  const id = started ?? body.transaction;
  try {
    const result = answer({ ...call, log: id ? transactions.log(id) : undefined });
    if (started && Array.isArray(result)) Object.assign(result[0] as object, { transaction: started });
    return result;
  } catch (error) {
    if (started) transactions.end(started);
    throw error;
  } finally {
    if (method === 'commit') transactions.end(id);
  }
};

const ENUMS = {
  direction: ['', 'ASCENDING', 'DESCENDING'],
  composite: ['', 'AND', 'OR'],
  unary: ['', '', 'IS_NAN', 'IS_NULL', 'IS_NOT_NAN', 'IS_NOT_NULL'],
  field: [
    '',
    'LESS_THAN',
    'LESS_THAN_OR_EQUAL',
    'GREATER_THAN',
    'GREATER_THAN_OR_EQUAL',
    'EQUAL',
    'NOT_EQUAL',
    'ARRAY_CONTAINS',
    'IN',
    'ARRAY_CONTAINS_ANY',
    'NOT_IN',
  ],
};

/** Server libraries write some names as numbers, and null values as null. */
export function reviveEnums(this: object, key: string, value: unknown): unknown {
  if (key === 'nullValue') return 'NULL_VALUE';
  if (typeof value !== 'number') return value;
  if (key === 'direction') return ENUMS.direction[value];
  if (key === 'setToServerValue') return 'REQUEST_TIME';
  if (key !== 'op') return value;
  return ENUMS['filters' in this ? 'composite' : 'value' in this ? 'field' : 'unary'][value];
}
