import type {
  Query as AdminQuery,
  Transaction as AdminTransaction,
  DocumentSnapshot,
  Firestore,
} from 'firebase-admin/firestore';
import { wait } from '../../../src/core/wait';
import type { Cloud, Data, Query, Reader, Transaction } from '../../operations/cloud';
import { createTurns, type Turns } from './turns';
import { fromStored, toStored } from './values';

/** With rivals in other running functions. */
const MOST_ATTEMPTS = 10;
const FIRST_WAIT = 50;
const LONGEST_WAIT = 3000;
const ABORTED = 10;

/** Nothing was written, and the next attempt may succeed. */
const isPassing = (error: unknown) => {
  const { code, message = '' } = error as { code?: unknown; message?: string };
  return code === ABORTED || message.includes('transaction has expired');
};

export const toData = (snapshot: DocumentSnapshot) => fromStored(snapshot.data()) as Data | undefined;

const toQuery = (database: Firestore, { from, group, where = [], orderBy = [], after, limit }: Query) => {
  let query: AdminQuery = group ? database.collectionGroup(from) : database.collection(from);
  for (const [field, comparison, value] of where) query = query.where(field, comparison, value);
  for (const [field, direction] of orderBy) query = query.orderBy(field, direction);
  if (after) query = query.startAfter(...after);
  return limit === undefined ? query : query.limit(limit);
};

const createReader = (database: Firestore, transaction?: AdminTransaction, turns?: Turns): Reader => ({
  get: async path => {
    const document = database.doc(path);
    await turns?.take(path);
    return toData(await (transaction ? transaction.get(document) : document.get()));
  },
  query: async asked => {
    const query = toQuery(database, asked);
    const { docs } = await (transaction ? transaction.get(query) : query.get());
    return docs.map(snapshot => ({
      path: snapshot.ref.path,
      id: snapshot.id,
      data: toData(snapshot) ?? {},
    }));
  },
});

/** Documents of a project, as operations read and write them. */
export const createDocuments = (database: Firestore): Reader & Pick<Cloud, 'transaction'> => {
  const join = createTurns();

  const attempt = async <T>(run: (transaction: Transaction) => Promise<T>) => {
    const turns = join();
    try {
      return await database.runTransaction(
        transaction =>
          run({
            ...createReader(database, transaction, turns),
            set: (path, data, merge = false) =>
              void transaction.set(database.doc(path), toStored(data) as Data, { merge }),
            update: (path, changes) => void transaction.update(database.doc(path), toStored(changes) as Data),
            remove: path => void transaction.delete(database.doc(path)),
          }),
        // The library's own waits begin with a second.
        { maxAttempts: 1 },
      );
    } finally {
      turns.end();
    }
  };

  return {
    ...createReader(database),
    transaction: async run => {
      for (let tries = 1; ; tries++) {
        try {
          return await attempt(run);
        } catch (error) {
          if (tries === MOST_ATTEMPTS || !isPassing(error)) throw error;
        }
        await wait(Math.random() * Math.min(FIRST_WAIT * 2 ** tries, LONGEST_WAIT));
      }
    },
  };
};
