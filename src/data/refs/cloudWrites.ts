/**
 * Writes to the cloud. The caller has its document at once, in the local row; the server's decision comes later, and then
 * the row takes what the server holds: the document as written, or, after a refusal, as it was.
 */
import isEmpty from 'lodash/isEmpty';
import isPlainObject from 'lodash/isPlainObject';
import { getDataFromSnapshot } from '../../core/cloud/data';
import { catchInternalError, internalError, logError } from '../../core/errors';
import { getErrorCode } from '../../core/networkErrors';
import { createQueue } from '../../core/queue';
import type { DocData } from '../db/doc';
import { MODE, type Mode, SYNC_STATUS, TYPE } from '../db/vocabulary';
import type { BatchOperation, LocalDb } from '../local/types';
import { isShutdown, prepareNextAccess } from './access';
import type { Sorted } from './patches';
import { tellRefusal } from './refusals';
import { type RemoteWrite, remoteAdapter, write } from './remoteAdapter';
import type { DocRecord } from './types';
import { clientKeepsWrites, dropUnsent, keepUnsent, readUnsent } from './unsent';
import { isFieldValue } from './upload';

type Place = RemoteWrite['ref'];

/** By path, how many own writes the server has not decided on. */
type Counts = Map<string, number>;
const underWay = new WeakMap<LocalDb, Counts>();
const toPath = ({ colPath, id }: Place) => `${colPath}/${id}`;

const getCounts = (localDb: LocalDb) => {
  const known = underWay.get(localDb);
  if (known) return known;
  const counts: Counts = new Map();
  underWay.set(localDb, counts);
  // A logout ends the cloud client too, which then never says what became of them.
  const release = localDb.onReset(() => {
    underWay.delete(localDb);
    release();
  });
  return counts;
};

const countWrites = (counts: Counts, places: Place[], step: 1 | -1) => {
  for (const place of places) {
    const count = (counts.get(toPath(place)) ?? 0) + step;
    if (count) counts.set(toPath(place), count);
    else counts.delete(toPath(place));
  }
};

/** The server's decisions on own writes are numbered. By path, the last one. */
const decided = new Map<string, number>();
let decisions = 0;

/** To be taken before something is asked of the cloud: an answer that was overtaken by a decision shows what was before. */
export const getDecisions = () => decisions;

/**
 * Stores what came from the cloud, in one transaction. Documents with own writes under way are left out, or with such that
 * were decided since it was `asked`: their rows are newer, and take the server's values after the decision.
 */
export const storeFromCloud = async (localDb: LocalDb, operations: BatchOperation[], asked = decisions) => {
  const due = operations
    .filter(({ ref }) => !underWay.get(localDb)?.has(toPath(ref)))
    .filter(({ ref }) => (decided.get(toPath(ref)) ?? 0) <= asked);
  if (due.length) await localDb.batch(due, SYNC_STATUS.synced, true);
};

export const mirror = (localDb: LocalDb, colPath: string, { changed, deleted }: Sorted, asked?: number) =>
  storeFromCloud(
    localDb,
    [
      ...deleted.map(id => ({ ref: { colPath, id }, type: TYPE.DELETE })),
      ...changed.map(data => ({ ref: { colPath, id: data.key }, type: TYPE.SET, data })),
    ],
    asked,
  );

/** From the client's cache or, where that does not hold the document, from the server. */
const readAgain = async ({ colPath, id }: Place): Promise<DocRecord | undefined> => {
  try {
    return await remoteAdapter.getDocFromCache(colPath, id);
  } catch {
    return getDataFromSnapshot(await remoteAdapter.getDoc(colPath, id)) ?? undefined;
  }
};

export const isForbidden = (error: unknown) => getErrorCode(error) === 'permission-denied';

/** Rows take what the cloud client knows of their documents. Those that it cannot read stay as they are. */
export const updateLocalDocFromCache = async (
  localDb: LocalDb,
  places: Place[],
  label: string,
  onError: (error: unknown, context: string) => void = logError,
) => {
  const read = async (ref: Place): Promise<BatchOperation[]> => {
    try {
      const data = await readAgain(ref);
      return [data && !data._deleted ? { ref, type: TYPE.SET, data } : { ref, type: TYPE.DELETE }];
    } catch (error) {
      if (isForbidden(error)) return [{ ref, type: TYPE.DELETE }];
      onError(error, `updateLocalDocFromCache ${label} ${ref.colPath} ${ref.id}`);
      return [];
    }
  };
  const asked = getDecisions();
  await storeFromCloud(localDb, (await Promise.all(places.map(read))).flat(), asked);
};

interface Writing {
  writes: RemoteWrite[];
  /** Ends with the server's decision. */
  sent: Promise<void>;
  /** Ends when the rows hold the new documents. */
  stored: Promise<unknown>;
  unsentId?: string;
  label: string;
  context: string;
}

/** The kept writes that this run has sent itself. */
const sentIds = new WeakMap<LocalDb, Set<string>>();

const follow = (localDb: LocalDb, { writes, sent, stored, unsentId, label, context }: Writing) => {
  const places = writes.map(({ ref }) => ref);
  const counts = getCounts(localDb);
  const settle = async () => {
    let isDecided = true;
    await sent.catch((error: unknown) => {
      isDecided = !isShutdown(error);
      if (!isDecided) return;
      internalError(error, context);
      tellRefusal(writes, error);
    });
    await stored.catch(() => undefined); // the caller hears of it
    if (underWay.get(localDb) !== counts) return; // the rows may be another user's
    countWrites(counts, places, -1);
    if (!isDecided) return; // the next start sends what is kept
    decisions += 1;
    for (const place of places) decided.set(toPath(place), decisions);
    if (unsentId) await dropUnsent(localDb, unsentId);
    await updateLocalDocFromCache(localDb, places, label);
  };
  countWrites(counts, places, 1);
  if (unsentId) sentIds.set(localDb, (sentIds.get(localDb) ?? new Set()).add(unsentId));
  settle().catch(catchInternalError(context));
};

/** A merging set as an update: its nested records keep the fields that it does not name. */
const toFieldPaths = (data: object, prefix = ''): DocData =>
  Object.fromEntries(
    Object.entries(data).flatMap(([name, value]: [string, unknown]) =>
      isPlainObject(value) && !isFieldValue(value as object) && !isEmpty(value)
        ? Object.entries(toFieldPaths(value as object, `${prefix}${name}.`))
        : [[prefix + name, value]],
    ),
  );

/** The document as the client shows it with the write applied; nothing when it has never seen it. */
const getCachedData = ({ colPath, id }: Place) =>
  remoteAdapter.getDocFromCache(colPath, id).catch((error: unknown) => {
    logError(error, `db getCachedData remoteAdapter.getDocFromCache ${colPath}/${id}`);
    return undefined;
  });

/** The same write for the local row. */
const toLocal = async (localDb: LocalDb, { ref, type, data, options }: RemoteWrite) => {
  if (type === TYPE.DELETE || (type === TYPE.SET && !options?.merge)) return { ref, type, data };
  // Changes the row where it stands, so that two writes at once do not undo each other.
  if (await localDb.get(ref.colPath, ref.id))
    return { ref, type: TYPE.UPDATE, data: type === TYPE.SET ? toFieldPaths(data) : data };
  const copy = await getCachedData(ref);
  return copy && { ref, type: TYPE.SET, data: copy };
};

/** The rows, and on phones the unsent writes beside them, take the writes in the order in which the cloud gets them. */
const inTurn = createQueue();

/** The client does one thing after the other: when it answers what was asked after a write, it has that on disk. */
const waitUntilKept = async ([first]: RemoteWrite[]) => {
  if (!first || !clientKeepsWrites()) return;
  await remoteAdapter.getDocFromCache(first.ref.colPath, first.ref.id).catch(() => undefined);
};

/** Ends when the local rows hold the new documents, and a reload of the page would lose nothing of the write. */
export const writeToCloud = async (
  localDb: LocalDb,
  writes: RemoteWrite[],
  label: string,
  context: string,
) => {
  const sent = remoteAdapter.batchWrite(writes);
  const kept = waitUntilKept(writes);
  const unsent = keepUnsent(writes);
  const store = async () => {
    const operations = await Promise.all(writes.map(each => toLocal(localDb, each)));
    const known = operations.filter(operation => operation !== undefined);
    await localDb.batch([...known, ...unsent.operations], SYNC_STATUS.synced, true);
  };
  const stored = inTurn(store);
  follow(localDb, { writes, sent, stored, unsentId: unsent.id, label, context });
  await stored;
  await kept;
};

/** Writes that an earlier run could not send go out before anything else is asked of the cloud. */
export const resendUnsentWrites = (localDb: LocalDb, dbMode: Mode) => {
  if (dbMode === MODE.OFFLINE_ONLY || dbMode === MODE.OFFLINE_SYNC) return;
  const context = 'resendUnsentWrites';
  prepareNextAccess(async firestore => {
    const unsent = await readUnsent(localDb).catch(catchInternalError(context));
    for (const { id, writes } of unsent ?? []) {
      if (sentIds.get(localDb)?.has(id)) continue;
      const sent = write(firestore, writes);
      follow(localDb, { writes, sent, stored: Promise.resolve(), unsentId: id, label: 'resend', context });
    }
  });
};
