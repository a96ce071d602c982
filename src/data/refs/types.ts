/** The references that a database object hands out. They are plain values: two with the same path are interchangeable. */
import type { Keyed } from '../../core/records';
import type { DocChange, DocData } from '../db/doc';
import type { Sentinel, TIMESTAMP } from '../db/fieldValue';
import type { QueryObj, QueryParts } from '../db/queryObj';
import type { Change, Direction, Mode, Op, REF_TYPE, ReadOptions } from '../db/vocabulary';
import type { Condition } from '../local/conditions';
import type { LocalDb, OnCount, OnError, Release } from '../local/types';
import type { Patch, QueryField } from './fields';

/** A document with its id. Local rows carry their sync status too; documents straight from the cloud do not. */
export interface DocRecord extends DocData {
  key: string;
}

/** Applied to the caller's data before the meta fields are added. */
export type PrepareData = (data: DocData) => DocData;

export interface WriteOptions {
  /** In place of the database's mode, for this write. */
  dbMode?: Mode;
  /** A set changes the fields that it names and keeps the others. */
  merge?: boolean;
}

export interface LoadOptions extends ReadOptions {
  /** A first load takes only so many documents, those saved last. */
  limitToLast?: number;
  /** Above 0: only documents of this version. */
  version?: number;
}

/** What an incremental load learned of one document. */
export interface LoadedChange<T = DocRecord> {
  type: Change;
  data: T;
}

/** Of a collection that mirrors a query. */
export interface SyncedChange<T = DocRecord> extends LoadedChange<T> {
  id: string;
}

export type OnDocs<T = DocRecord> = (docs: T[], changes: DocChange<T>[]) => void;
export type OnDocsList<T = DocRecord> = (docs: (T | undefined)[]) => void;
export type OnDocument<T = DocRecord> = (doc: T | undefined) => void;
export type OnLoaded<T = DocRecord> = (changes: LoadedChange<T>[]) => void;

/** Starts a live reading and returns the function that ends it. The options may be left out. */
export interface Listen<Options, OnNext> {
  (options: Options, onNext: OnNext, onError?: OnError): Release;
  (onNext: OnNext, onError?: OnError): Release;
}

// References to records that only the server changes are readers: they have no writes.

export interface DocReader<T extends Keyed = DocRecord> {
  readonly type: typeof REF_TYPE.DOC;
  readonly id: string;
  readonly colPath: string;
  readonly path: string;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  clone(): DocReader<T>;
  get(options?: ReadOptions): Promise<T | undefined>;
  onSnapshot: Listen<ReadOptions, OnDocument<T>>;
}

export interface DocRef<T extends Keyed = DocRecord> extends DocReader<T> {
  readonly onPrepareData?: PrepareData;
  clone(): DocRef<T>;
  /** Writes complete with the row as it then stands, a deletion with the document that was there. */
  create(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  set(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  /** A dotted name leads into nested records. */
  update(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  archive(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  unarchive(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  delete(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  collection(name: string): CollectionRef;
}

/** Keeps the mirror in step without reading it: only what changed is reported. */
export interface SyncOnlyOptions extends ReadOptions {
  syncOnly: true;
}

/** The builders give a new query each and leave what they are called on as it was. */
interface QueryBuilders<T extends Keyed> {
  where(field: QueryField<T>, op: Op, value: unknown): QueryRef<T>;
  orderBy(field: QueryField<T>, direction?: Direction): QueryRef<T>;
  startAt(...values: unknown[]): QueryRef<T>;
  startAfter(...values: unknown[]): QueryRef<T>;
  endAt(...values: unknown[]): QueryRef<T>;
  endBefore(...values: unknown[]): QueryRef<T>;
  limit(count: number): QueryRef<T>;
  limitToLast(count: number): QueryRef<T>;
}

export interface CollectionReader<T extends Keyed = DocRecord> extends QueryBuilders<T> {
  readonly type: typeof REF_TYPE.COLLECTION;
  readonly path: string;
  /** The last part of the path. */
  readonly id: string;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  clone(): CollectionReader<T>;
  get(options?: ReadOptions): Promise<T[]>;
  /** Aligned with the ids where it is answered by local rows. */
  getList(ids: string[], options?: ReadOptions): Promise<(T | undefined)[]>;
  localIds(): Promise<string[]>;
  localCount(): Promise<number>;
  onSnapshot: Listen<ReadOptions, OnDocs<T>> & {
    (
      options: SyncOnlyOptions,
      onNext: (docs: null, changes: LoadedChange<T>[]) => void,
      onError?: OnError,
    ): Release;
  };
  onSnapshotList(ids: string[], options: ReadOptions, onNext: OnDocsList<T>, onError?: OnError): Release;
  onSnapshotList(ids: string[], onNext: OnDocsList<T>, onError?: OnError): Release;
  onSnapshotLocalCount(onCount: OnCount, onError?: OnError): Release;
  onSnapshotNative(
    conditions: Condition[] | undefined,
    onRows: (rows: T[]) => void,
    onError?: OnError,
  ): Release;
  /** Keeps the collection in step with the cloud and reports what changed. */
  onLoad: Listen<LoadOptions, OnLoaded<T>>;
  /** Makes the collection equal to what a query finds at the server, and keeps it so. */
  onQuerySync(query: QueryObj, onChange?: (changes: SyncedChange<T>[]) => void, onError?: OnError): Release;
  doc(id?: string): DocReader<T>;
}

type WriteById<T> = (id: string, data?: Patch<T>, options?: WriteOptions) => Promise<T | undefined>;

export interface CollectionRef<T extends Keyed = DocRecord> extends CollectionReader<T> {
  readonly onPrepareData?: PrepareData;
  clone(): CollectionRef<T>;
  doc(id?: string): DocRef<T>;
  /** Creates a document with a new id. */
  add(data?: Patch<T>, options?: WriteOptions): Promise<T | undefined>;
  create: WriteById<T>;
  set: WriteById<T>;
  update: WriteById<T>;
  archive: WriteById<T>;
  unarchive: WriteById<T>;
  delete: WriteById<T>;
  batch(): CollectionBatch<T>;
}

export interface QueryRef<T extends Keyed = DocRecord>
  extends QueryBuilders<T>,
    Omit<QueryObj, keyof QueryBuilders<T> | 'clone'> {
  readonly type: typeof REF_TYPE.QUERY;
  clone(): QueryRef<T>;
  get(options?: ReadOptions): Promise<T[]>;
  localIds(): Promise<string[]>;
  localCount(): Promise<number>;
  onSnapshot: Listen<ReadOptions, OnDocs<T>>;
  onSnapshotLocalCount(onCount: OnCount, onError?: OnError): Release;
  /** A query with a limit or a cursor reports its documents, any other what changed. */
  onLoad: Listen<LoadOptions, (changesOrDocs: LoadedChange<T>[] | T[]) => void>;
  doc(id?: string): DocReader<T>;
}

/** The operations wait for `commit`. A document is named once in a batch. */
export interface Batch {
  add(collection: CollectionRef | string, data?: DocData, options?: WriteOptions): void;
  create(doc: DocRef | string, data?: DocData, options?: WriteOptions): void;
  set(doc: DocRef | string, data?: DocData, options?: WriteOptions): void;
  update(doc: DocRef | string, data?: DocData): void;
  archive(doc: DocRef | string, data?: DocData): void;
  unarchive(doc: DocRef | string, data?: DocData): void;
  delete(doc: DocRef | string, data?: DocData): void;
  commit(options?: WriteOptions): Promise<void>;
  toString(): string;
}

export interface CollectionBatch<T = DocRecord> {
  create(id: string, data?: Patch<T>, options?: WriteOptions): void;
  set(id: string, data?: Patch<T>, options?: WriteOptions): void;
  update(id: string, data?: Patch<T>): void;
  archive(id: string, data?: Patch<T>): void;
  unarchive(id: string, data?: Patch<T>): void;
  delete(id: string, data?: Patch<T>): void;
  commit(options?: WriteOptions): Promise<void>;
}

export interface RealtimeOptions extends ReadOptions {
  /** Seconds for which a value of the server counts as fresh: a one-time read within them asks nobody. */
  ttl?: number;
  /** A one-time read after that waits for the server; else it has the old value, and the next read the new one. */
  wait?: boolean;
}

/** A node of the realtime database. A value that is a record carries the node's name as `key`. */
export interface RealtimeRef<T = unknown> {
  readonly path: string;
  readonly options: RealtimeOptions;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  /** Reads with its parent's options unless it is given its own. */
  child<Name extends ChildName<T>>(name: Name, options?: RealtimeOptions): RealtimeRef<Child<T, Name>>;
  get(options?: ReadOptions): Promise<T | undefined>;
  /** With `onlyFirst` a value that the server has already stays, though this device may not know it. */
  set(value: T | Sentinel | typeof TIMESTAMP | null, options?: { onlyFirst?: boolean }): Promise<void>;
  /**
   * For a number that only grows: where another device has written a higher one, that stays. `whenHeld` does what may only
   * be done once this device would find the number again after a restart. The server hears of it when `turn` has come, and
   * not at all if the number has grown meanwhile.
   */
  raise(value: T & number, whenHeld?: () => unknown, turn?: Promise<unknown>): Promise<void>;
  onSnapshot: Listen<ReadOptions, (value: T | undefined) => void>;
}

type ChildName<T> = unknown extends T ? string : keyof T & string;
type Child<T, Name> = unknown extends T ? unknown : Name extends keyof T ? NonNullable<T[Name]> : never;

/**
 * The part of a database object that makes references and reads them; the live accessors stand on it. What is read through
 * a reference has the type that it was given where it was made.
 */
export interface DbRefs {
  localDb: LocalDb;
  /** By the whole path of the document. */
  doc<T extends Keyed = DocRecord>(path: string): DocRef<T>;
  collection<T extends Keyed = DocRecord>(path: string, onPrepareData?: PrepareData): CollectionRef<T>;
  query<T extends Keyed = DocRecord>(
    path: string,
    parts?: Partial<QueryParts>,
    onPrepareData?: PrepareData,
  ): QueryRef<T>;
  /** Every collection with this id, whatever its parent. */
  collectionGroup<T extends Keyed = DocRecord>(
    id: string,
    parts?: Partial<QueryParts>,
    onPrepareData?: PrepareData,
  ): QueryRef<T>;
  batch(): Batch;
  ref<T = unknown>(path: string, options?: RealtimeOptions): RealtimeRef<T>;
}
