/**
 * What the server has confirmed of a live query. The cloud client also shows own writes that are still under way: one
 * that is refused would come and go again, and its time, which is this device's, would let a load skip what others saved
 * before it. So documents with such writes wait until the server has decided.
 */
import type { QueryDocumentSnapshot, QuerySnapshot } from 'firebase/firestore';
import isEqual from 'lodash/isEqual';
import { getDataFromSnapshot } from '../../core/cloud/data';
import { CHANGE } from '../db/vocabulary';
import type { DocRecord, LoadedChange } from './types';

export interface DeliveredChange extends LoadedChange {
  /** Tells where a document lies that a query over several collections has found. */
  path: string;
}

interface Delivery {
  /** All documents of the result, in no order. */
  docs: DocRecord[];
  changes: DeliveredChange[];
  /** False while something waits: then nobody may note how far the load has come. */
  isComplete: boolean;
}

/** Whoever fails reports it; what the delivery held comes again with the next one. */
export type OnDelivery = (delivery: Delivery) => void | Promise<void>;

interface Options {
  deliver: OnDelivery;
  /** Whether an own write to the document is under way. */
  isPending(path: string): Promise<boolean>;
  /** Ends when the server has decided on all own writes of now. */
  waitForWrites(): Promise<void>;
}

const compare = (before: DocRecord | undefined, doc?: QueryDocumentSnapshot): LoadedChange | undefined => {
  const data = doc && getDataFromSnapshot(doc);
  if (!data) return before && { type: CHANGE.REMOVED, data: before };
  if (!before) return { type: CHANGE.ADDED, data };
  return isEqual(before, data) ? undefined : { type: CHANGE.MODIFIED, data };
};

export const createConfirmedFeed = ({ deliver, isPending, waitForWrites }: Options) => {
  // By path: what the client shows, what was delivered, and where the two may differ.
  const shown = new Map<string, QueryDocumentSnapshot>();
  let delivered = new Map<string, DocRecord>();
  const open = new Set<string>();
  let isFromServer = false;
  let isBusy = false;
  let isDue = false;
  let isStopped = false;

  /** An own write may move a document out of the result, and the client then says no more of it. */
  const hasLeftUndecided = async (path: string) => {
    if (shown.has(path) || !delivered.has(path) || !(await isPending(path))) return false;
    waitForWrites()
      .then(run)
      .catch(() => undefined); // the user has changed
    return true;
  };

  const deliverOnce = async () => {
    const paths = [...open];
    open.clear();
    const changes = new Map<string, LoadedChange>();
    for (const path of paths) {
      const doc = shown.get(path);
      if (doc?.metadata.hasPendingWrites || (!doc && (await hasLeftUndecided(path)))) open.add(path);
      else {
        const change = compare(delivered.get(path), doc);
        if (change) changes.set(path, change);
      }
    }
    if (isStopped) return;

    const next = new Map(delivered);
    for (const [path, { type, data }] of changes) {
      if (type === CHANGE.REMOVED) next.delete(path);
      else next.set(path, data);
    }
    try {
      await deliver({
        docs: [...next.values()],
        changes: Array.from(changes, ([path, change]) => ({ ...change, path })),
        isComplete: !open.size,
      });
      delivered = next;
    } catch {
      for (const path of changes.keys()) open.add(path);
    }
  };

  /** One delivery at a time; what comes meanwhile goes into the next one. */
  const run = async () => {
    isDue = true;
    if (isBusy) return;
    isBusy = true;
    try {
      while (isDue && isFromServer && !isStopped) {
        isDue = false;
        await deliverOnce();
      }
    } finally {
      isBusy = false;
    }
  };

  return {
    async take(snapshot: QuerySnapshot) {
      for (const { type, doc } of snapshot.docChanges({ includeMetadataChanges: true })) {
        open.add(doc.ref.path);
        if (type === 'removed') shown.delete(doc.ref.path);
        else shown.set(doc.ref.path, doc);
      }
      // What the client finds in its own cache may have gaps.
      isFromServer = !snapshot.metadata.fromCache;
      if (isFromServer) await run();
    },
    stop() {
      isStopped = true;
    },
  };
};
