/** The one road to the documents of the cloud. They come as plain records with the id as `key` and dates for times. */
import {
  collection,
  type DocumentSnapshot,
  doc,
  type Firestore,
  getDoc,
  getDocFromCache,
  getDocs,
  getDocsFromServer,
  limit,
  onSnapshot,
  type QueryDocumentSnapshot,
  type QuerySnapshot,
  query as refine,
  startAfter,
  waitForPendingWrites,
  writeBatch,
} from 'firebase/firestore';
import { getDataFromSnapshot, getPlainFirestore } from '../../core/cloud/data';
import { BaseError, catchInternalError } from '../../core/errors';
import { getErrorCode } from '../../core/networkErrors';
import { wait } from '../../core/wait';
import type { DocData } from '../db/doc';
import type { QueryObj } from '../db/queryObj';
import { TYPE, type WriteType } from '../db/vocabulary';
import type { OnError } from '../local/types';
import { listen, openFirestore } from './access';
import { type QueryClient, toCloudQuery } from './cloudQuery';
import { createConfirmedFeed, type OnDelivery } from './confirmed';
import type { DocRecord, WriteOptions } from './types';
import { prepareFirestoreData } from './upload';

export interface RemoteWrite {
  ref: { colPath: string; id: string };
  /** A DELETE carries the patch that marks the document deleted: other devices learn of it only so. */
  type: WriteType;
  data: DocData;
  options?: WriteOptions;
}

const getDocOf = (firestore: Firestore, path: string, id: string) => doc(collection(firestore, path), id);
const METADATA = { includeMetadataChanges: true };
const PAGE_SIZE = 500;

/** All writes, or none. Ends when the server has decided. */
export const write = (firestore: Firestore, writes: RemoteWrite[]) => {
  const batch = writeBatch(firestore);
  for (const { ref, type, data, options } of writes) {
    const target = getDocOf(firestore, ref.colPath, ref.id);
    if (type === TYPE.SET) batch.set(target, prepareFirestoreData(data), { merge: !!options?.merge });
    else batch.update(target, prepareFirestoreData(data));
  }
  return batch.commit();
};

interface DocDelivery {
  data: DocRecord | undefined;
  fromCache: boolean;
  hasPendingWrites: boolean;
}

/** The paths tell where documents lie that a query over several collections has found. */
type OnPage = (page: DocRecord[], paths: string[]) => void | Promise<void>;

const readPages = async (
  query: QueryObj,
  pageSize: number,
  onPage: OnPage | undefined,
  read: (size: number, last?: DocumentSnapshot) => Promise<QueryDocumentSnapshot[]>,
) => {
  const { limit: total = Infinity } = query.toJSON();
  const found: DocRecord[] = [];
  let last: DocumentSnapshot | undefined;
  for (;;) {
    const size = Math.min(pageSize, total - found.length);
    if (!size) return found;
    const docs = await read(size, last);
    // An own write that is under way hides what the server holds.
    const confirmed = docs.filter(({ metadata }) => !metadata?.hasPendingWrites);
    const page = getDataFromSnapshot(confirmed) as DocRecord[];
    found.push(...page);
    const paths = confirmed.map(({ ref }) => ref.path);
    if (page.length) await onPage?.(page, paths);
    if (docs.length < size) return found;
    last = docs.at(-1);
  }
};

/** After so long the cloud client takes a connection for lost, too. */
const PATIENCE = 10_000;

/** The client for plain requests waits for ever, and has no code of its own for a lost connection. */
const orUnavailable = async <T>(answer: Promise<T>) => {
  const lost = new BaseError('UNAVAILABLE', 'unavailable');
  const late = wait(PATIENCE).then(() => Promise.reject(lost));
  try {
    return await Promise.race([answer, late]);
  } catch (error) {
    throw getErrorCode(error) === 'unknown' ? lost : error;
  }
};

interface PlainClient {
  client: QueryClient & { getDocs: typeof getDocs };
  instance: Firestore;
}

export const remoteAdapter = {
  /** `isComplete` is false when results show own writes that the server has not confirmed. */
  async runQuery(query: QueryObj) {
    const snapshot = await getDocs(toCloudQuery(await openFirestore(), query));
    const { fromCache, hasPendingWrites } = snapshot.metadata;
    return { docs: getDataFromSnapshot(snapshot), metadata: { fromCache }, isComplete: !hasPendingWrites };
  },

  /** From the server, page by page; `onPage` is awaited before the next one is asked for. */
  async runQueryREST(query: QueryObj, pageSize = PAGE_SIZE, onPage?: OnPage) {
    const firestore = await openFirestore();
    const all = toCloudQuery(firestore, query);
    return readPages(query, pageSize, onPage, async (size, last) => {
      const { docs } = await getDocsFromServer(refine(all, limit(size), ...(last ? [startAfter(last)] : [])));
      return docs;
    });
  },

  /**
   * The same past the client's cache, where a question first searches all that is kept, and each answer is written to
   * disk. Only for documents that this app never writes itself: its writes look for them in the cache.
   */
  async runPlainQuery(query: QueryObj, pageSize = PAGE_SIZE, onPage?: OnPage) {
    await openFirestore();
    // It has classes of its own, with the same methods.
    const { client, instance } = (await getPlainFirestore()) as unknown as PlainClient;
    const { getDocs: read, ...builders } = client;
    const all = toCloudQuery(instance, query, builders);
    return readPages(query, pageSize, onPage, async (size, last) => {
      const cursor = last ? [builders.startAfter(last)] : [];
      return (await orUnavailable(read(builders.query(all, builders.limit(size), ...cursor)))).docs;
    });
  },

  /** Aligned with the ids. */
  async getCollectionList(path: string, ids: string[]) {
    const firestore = await openFirestore();
    const snapshots = await Promise.all(ids.map(id => getDoc(getDocOf(firestore, path, id))));
    return {
      docs: snapshots.map(snapshot => getDataFromSnapshot(snapshot) ?? undefined),
      metadatasMap: Object.fromEntries(
        snapshots.map(({ id, metadata }) => [id, { fromCache: metadata.fromCache }]),
      ),
    };
  },

  /** Only what the server has confirmed. */
  onQuerySnapshot: (query: QueryObj, deliver: OnDelivery, onError?: OnError) =>
    listen((firestore, fail) => {
      const feed = createConfirmedFeed({
        deliver,
        isPending: path =>
          getDocFromCache(doc(firestore, path)).then(
            ({ metadata }) => metadata.hasPendingWrites,
            () => false,
          ),
        waitForWrites: () => waitForPendingWrites(firestore),
      });
      const take = (snapshot: QuerySnapshot) => {
        feed.take(snapshot).catch(catchInternalError('remoteAdapter onQuerySnapshot'));
      };
      const release = onSnapshot(toCloudQuery(firestore, query), METADATA, take, fail);
      return () => {
        feed.stop();
        release();
      };
    }, onError),

  async getDoc(path: string, id: string) {
    return getDoc(getDocOf(await openFirestore(), path, id));
  },

  /** Nothing for a document known to be missing; fails when the client has never seen it. */
  async getDocFromCache(path: string, id: string) {
    return getDataFromSnapshot(await getDocFromCache(getDocOf(await openFirestore(), path, id))) ?? undefined;
  },

  /** The first delivery may come from the client's cache; after it, only what the server has confirmed. */
  onSnapshotDoc: (path: string, id: string, deliver: (delivery: DocDelivery) => void, onError?: OnError) =>
    listen((firestore, fail) => {
      let isFirst = true;
      return onSnapshot(
        getDocOf(firestore, path, id),
        METADATA,
        snapshot => {
          const { fromCache, hasPendingWrites } = snapshot.metadata;
          if (isFirst || !(fromCache || hasPendingWrites))
            deliver({ data: getDataFromSnapshot(snapshot) ?? undefined, fromCache, hasPendingWrites });
          isFirst = false;
        },
        fail,
      );
    }, onError),

  async batchWrite(writes: RemoteWrite[]) {
    await write(await openFirestore(), writes);
  },
};
