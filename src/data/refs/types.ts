/** The references that a database object hands out. They are plain values: two with the same path are interchangeable. */
import type { DocChange, DocData } from '../db/doc';
import type { QueryObj, QueryParts } from '../db/queryObj';
import type { Change, Mode, REF_TYPE, ReadOptions } from '../db/vocabulary';
import type { Condition } from '../local/conditions';
import type { LocalDb, OnCount, OnError, Release } from '../local/types';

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
export interface LoadedChange {
  type: Change;
  data: DocRecord;
}

/** Of a collection that mirrors a query. */
export interface SyncedChange extends LoadedChange {
  id: string;
}

export type OnDocs = (docs: DocRecord[], changes: DocChange[]) => void;
export type OnDocsList = (docs: (DocRecord | undefined)[]) => void;
export type OnDocument = (doc: DocRecord | undefined) => void;
export type OnLoaded = (changes: LoadedChange[]) => void;

/** Starts a live reading and returns the function that ends it. The options may be left out. */
export interface Listen<Options, OnNext> {
  (options: Options, onNext: OnNext, onError?: OnError): Release;
  (onNext: OnNext, onError?: OnError): Release;
}

export interface DocRef {
  readonly type: typeof REF_TYPE.DOC;
  readonly id: string;
  readonly colPath: string;
  readonly path: string;
  readonly onPrepareData?: PrepareData;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  clone(): DocRef;
  get(options?: ReadOptions): Promise<DocRecord | undefined>;
  /** Writes complete with the row as it then stands, a deletion with the document that was there. */
  create(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  set(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  /** A dotted name leads into nested records. */
  update(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  archive(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  unarchive(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  delete(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  onSnapshot: Listen<ReadOptions, OnDocument>;
  collection(name: string): CollectionRef;
}

type DocWrite = 'create' | 'set' | 'update' | 'archive' | 'unarchive' | 'delete';
type WriteById = (id: string, data?: DocData, options?: WriteOptions) => Promise<DocRecord | undefined>;

/** Each starts a new query on the collection. */
type QueryStart = {
  [Name in
    | 'where'
    | 'orderBy'
    | 'startAt'
    | 'startAfter'
    | 'endAt'
    | 'endBefore'
    | 'limit'
    | 'limitToLast']: (...args: Parameters<QueryObj[Name]>) => QueryRef;
};

/** Keeps the mirror in step without reading it: only what changed is reported. */
export interface SyncOnlyOptions extends ReadOptions {
  syncOnly: true;
}

export interface CollectionRef extends QueryStart, Record<DocWrite, WriteById> {
  readonly type: typeof REF_TYPE.COLLECTION;
  readonly path: string;
  /** The last part of the path. */
  readonly id: string;
  readonly onPrepareData?: PrepareData;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  clone(): CollectionRef;
  get(options?: ReadOptions): Promise<DocRecord[]>;
  /** Aligned with the ids where it is answered by local rows. */
  getList(ids: string[], options?: ReadOptions): Promise<(DocRecord | undefined)[]>;
  localIds(): Promise<string[]>;
  localCount(): Promise<number>;
  /** Creates a document with a new id. */
  add(data?: DocData, options?: WriteOptions): Promise<DocRecord | undefined>;
  onSnapshot: Listen<ReadOptions, OnDocs> & {
    (
      options: SyncOnlyOptions,
      onNext: (docs: null, changes: LoadedChange[]) => void,
      onError?: OnError,
    ): Release;
  };
  onSnapshotList(ids: string[], options: ReadOptions, onNext: OnDocsList, onError?: OnError): Release;
  onSnapshotList(ids: string[], onNext: OnDocsList, onError?: OnError): Release;
  onSnapshotLocalCount(onCount: OnCount, onError?: OnError): Release;
  onSnapshotNative(
    conditions: Condition[] | undefined,
    onRows: (rows: DocRecord[]) => void,
    onError?: OnError,
  ): Release;
  /** Keeps the collection in step with the cloud and reports what changed. */
  onLoad: Listen<LoadOptions, OnLoaded>;
  /** Makes the collection equal to what a query finds at the server, and keeps it so. */
  onQuerySync(query: QueryObj, onChange?: (changes: SyncedChange[]) => void, onError?: OnError): Release;
  doc(id?: string): DocRef;
  batch(): CollectionBatch;
}

export interface QueryRef extends QueryObj {
  readonly type: typeof REF_TYPE.QUERY;
  clone(): QueryRef;
  get(options?: ReadOptions): Promise<DocRecord[]>;
  localIds(): Promise<string[]>;
  localCount(): Promise<number>;
  onSnapshot: Listen<ReadOptions, OnDocs>;
  onSnapshotLocalCount(onCount: OnCount, onError?: OnError): Release;
  /** A query with a limit or a cursor reports its documents, any other what changed. */
  onLoad: Listen<LoadOptions, (changesOrDocs: LoadedChange[] | DocRecord[]) => void>;
  doc(id?: string): DocRef;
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

export interface CollectionBatch {
  create(id: string, data?: DocData, options?: WriteOptions): void;
  set(id: string, data?: DocData, options?: WriteOptions): void;
  update(id: string, data?: DocData): void;
  archive(id: string, data?: DocData): void;
  unarchive(id: string, data?: DocData): void;
  delete(id: string, data?: DocData): void;
  commit(options?: WriteOptions): Promise<void>;
}

export interface RealtimeOptions extends ReadOptions {
  /** Seconds for which a value of the server counts as fresh: a one-time read within them asks nobody. */
  ttl?: number;
  /** A one-time read after that waits for the server; else it has the old value, and the next read the new one. */
  wait?: boolean;
}

/** A node of the realtime database. A value that is a record carries the node's name as `key`. */
export interface RealtimeRef {
  readonly path: string;
  readonly options: RealtimeOptions;
  toString(): string;
  isEqual(other: { path: string } | null | undefined): boolean;
  /** Reads with its parent's options unless it is given its own. */
  child(name: string, options?: RealtimeOptions): RealtimeRef;
  get(options?: ReadOptions): Promise<unknown>;
  set(value: unknown): Promise<void>;
  onSnapshot: Listen<ReadOptions, (value: unknown) => void>;
}

/** The part of a database object that makes references and reads them; the live accessors stand on it. */
export interface DbRefs {
  localDb: LocalDb;
  /** By the whole path of the document. */
  doc(path: string): DocRef;
  collection(path: string, onPrepareData?: PrepareData): CollectionRef;
  query(path: string, parts?: Partial<QueryParts>, onPrepareData?: PrepareData): QueryRef;
  /** Every collection with this id, whatever its parent. */
  collectionGroup(id: string, parts?: Partial<QueryParts>, onPrepareData?: PrepareData): QueryRef;
  batch(): Batch;
  ref(path: string, options?: RealtimeOptions): RealtimeRef;
}
