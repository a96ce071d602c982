import type { Doc, DocChange, DocData } from '../db/doc';
import type { QueryObj } from '../db/queryObj';
import type { SyncStatus, WriteType } from '../db/vocabulary';
import type { CacheCountListener, CacheListener } from './cacheListener';
import type { Condition } from './conditions';
import type { Feeds } from './feeds';
import type { GetCollectionFields, Mappings } from './fieldMappings';
import type { Database } from './open';
import type { RefCache } from './refCache';
import type { LocalSettings } from './settings';
import type { TableRow } from './tableRegistry';

export interface LocalDbOptions {
  name: string;
  mappings?: Mappings | (() => Mappings | Promise<Mappings>);
  /** Collection path to lists of mapped fields that are asked for together, such as the newest messages of one chat. */
  indexes?: Record<string, string[][]>;
  tablesCount?: number;
  forceLocalSchema?: boolean;
  /** What a damaged file is searched for before it is given up: collection path to the documents worth saving. */
  rescue?: Record<string, (doc: Doc) => boolean>;
  /** Over the settings of the whole app; for tests. */
  settings?: Partial<LocalSettings>;
}

/** One per `LocalDb`, made once; the first argument of every row-store and table-registry operation. */
export interface DatabaseHandle {
  name: string;
  path: string;
  tablesCount: number;
  /** Opens the database at the first call; everybody waits for the same opening. */
  getInstance(): Promise<Database>;
  close(): Promise<void>;
  /** While the database is open. */
  getCollectionFields?: GetCollectionFields;
  /** Set while a reset empties the database. */
  closing?: boolean;
  cacheListener: CacheListener;
  cacheCountListener: CacheCountListener;
  /** The live reads. */
  feeds: Feeds;
  /** Collection path to the time when its use was last noted. */
  pathConfigCache: Map<string, number>;
  settings: LocalSettings;
}

export type Release = () => void;
/** Rows in the query's order, and what changed since the last report; the first one reports every row as added. */
export type OnRows = (rows: Doc[], changes: DocChange[]) => void;
export type OnDoc = (doc: Doc | undefined) => void;
export type OnCount = (count: number) => void;
export type OnError = (error: unknown) => void;

export interface BatchOperation {
  ref: { colPath: string; id: string };
  type: WriteType;
  /** The whole document of a SET, the patch of an UPDATE. */
  data?: DocData;
}

/**
 * The operations on rows. Those with "FromDb" in their names read the file,
 * the others may answer from the kept results. Without a `status` a new row is "created" and a
 * changed one "updated".
 */
export interface RowOperations {
  getFromDb(path: string, id: string): Promise<Doc | undefined>;
  get(path: string, id: string): Promise<Doc | undefined>;
  set(path: string, id: string, data: DocData, status?: SyncStatus): Promise<Doc>;
  update(path: string, id: string, patch: DocData, status?: SyncStatus): Promise<Doc>;
  del(path: string, id: string): Promise<Doc | undefined>;
  delPermanently(path: string, id: string): Promise<Doc | undefined>;
  listener(path: string, id: string, onDoc: OnDoc): Release;
  getAllFromDb(path: string): Promise<Doc[]>;
  getAll(path: string): Promise<Doc[]>;
  getAllIds(path: string): Promise<string[]>;
  countAllFromDb(path: string): Promise<number>;
  countAll(path: string): Promise<number>;
  delAll(path: string): Promise<string[]>;
  delAllPermanently(path: string): Promise<string[]>;
  delQuery(query: QueryObj): Promise<string[]>;
  delQueryPermanently(query: QueryObj): Promise<string[]>;
  listenerAll(path: string, onRows: OnRows): Release;
  listenerAllCount(path: string, onCount: OnCount): Release;
  rawInsert(path: string, rows: Record<string, unknown>[]): Promise<void>;
  bulkGet(path: string, ids: string[]): Promise<(Doc | undefined)[]>;
  bulkSet(path: string, docs: (DocData & { key: string })[], status?: SyncStatus): Promise<void>;
  bulkUpdate(path: string, patches: (DocData & { key: string })[], status?: SyncStatus): Promise<void>;
  bulkDel(path: string, ids: string[]): Promise<string[]>;
  bulkDelPermanently(path: string, ids: string[]): Promise<string[]>;
  bulkListeners(path: string, ids: string[], onDocs: (docs: (Doc | undefined)[]) => void): Release;
  batch(operations: BatchOperation[], status?: SyncStatus, permanent?: boolean): Promise<void>;
  queryFromDb(query: QueryObj): Promise<Doc[]>;
  query(query: QueryObj): Promise<Doc[]>;
  queryIds(query: QueryObj): Promise<string[]>;
  queryCount(query: QueryObj): Promise<number>;
  queryCountFromDb(query: QueryObj): Promise<number>;
  queryListener(query: QueryObj, onRows: OnRows): Release;
  queryCountListener(query: QueryObj, onCount: OnCount): Release;
  queryNative(path: string, conditions?: Condition[]): Promise<Doc[]>;
  queryNativeCount(path: string, conditions?: Condition[]): Promise<number>;
  queryNativeListener(
    path: string,
    conditions: Condition[] | undefined,
    onRows: (rows: Doc[]) => void,
    onError?: OnError,
  ): Release;
  queryNativeCountListener(
    path: string,
    conditions: Condition[] | undefined,
    onCount: OnCount,
    onError?: OnError,
  ): Release;
  sync(): Promise<void>;
  onChange(onChange: () => void): Release;
  onReset(onReset: () => void): Release;
}

export interface LocalDb extends RowOperations {
  db: DatabaseHandle;
  name: string;
  path: string;
  getInstance: DatabaseHandle['getInstance'];
  getCollectionFields: GetCollectionFields;

  collectionsRefCache: RefCache;
  collectionsLocalRefCache: RefCache;
  collectionsRemoteRefCache: RefCache;
  collectionsLocalCountRefCache: RefCache;
  docsRefCache: RefCache;
  docsLocalRefCache: RefCache;
  docsRemoteRefCache: RefCache;
  refsRefCache: RefCache;
  refsLocalRefCache: RefCache;
  refsRemoteRefCache: RefCache;

  stopRefCaches(): void;
  close(): Promise<void>;
  /** Empties the database and closes it; the next operation opens it again. */
  reset(): Promise<void>;
  /** The stored schema version, -1 without one. Opens nothing. */
  getVersion(): Promise<number>;
  getAllDbTables(): Promise<TableRow[]>;

  cacheListener: CacheListener;
  cacheCountListener: CacheCountListener;
}
