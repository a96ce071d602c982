/** The words of the data layer. */

export * from './fieldValue';
export * from './localTables';

/** Where a database reads and writes. */
export const MODE = {
  /** Local rows only. */
  OFFLINE_ONLY: 'OFFLINE_ONLY',
  /** Local rows only, which remember what has not been sent yet. */
  OFFLINE_SYNC: 'OFFLINE_SYNC',
  /** Reads and writes the cloud first and keeps a copy of what it gets. */
  OFFLINE_FIRST: 'OFFLINE_FIRST',
  /** Reads the local copy unless the server is asked for; writes as `OFFLINE_FIRST`. */
  OFFLINE_READ: 'OFFLINE_READ',
} as const;
export type Mode = keyof typeof MODE;

export const DEFAULT_MODE = MODE.OFFLINE_FIRST;
export const DEFAULT_DB_MODE = DEFAULT_MODE;

export const SOURCE = { DEFAULT: 'default', SERVER: 'server', CACHE: 'cache' } as const;
export type Source = (typeof SOURCE)[keyof typeof SOURCE];

export interface ReadOptions {
  source?: Source;
  force?: boolean;
  /**
   * Of a whole collection: past the cloud client's cache, which pays for each question with writes of its own. For loads
   * of many collections; who asks has a connection.
   */
  isPlain?: boolean;
}

/** For a read that must see the server's state and not a copy. */
export const REMOTE_OPTIONS: Readonly<ReadOptions> = { source: SOURCE.SERVER, force: true };
export const PLAIN_OPTIONS: Readonly<ReadOptions> = { ...REMOTE_OPTIONS, isPlain: true };

export const OP = {
  EQUAL: '==',
  NOT_EQUAL: '!=',
  IN: 'in',
  NOT_IN: 'not-in',
  LESS_THAN: '<',
  LESS_THAN_OR_EQUAL: '<=',
  GREATER_THAN: '>',
  GREATER_THAN_OR_EQUAL: '>=',
  ARRAY_CONTAINS: 'array-contains',
  ARRAY_CONTAINS_ANY: 'array-contains-any',
} as const;
export type Op = (typeof OP)[keyof typeof OP];

export const DIRECTION = { ASCENDING: 'asc', DESCENDING: 'desc' } as const;
export type Direction = (typeof DIRECTION)[keyof typeof DIRECTION];

export const META_FIELDS = {
  /** The document id, carried in the data. */
  ID: 'key',
  KEY: 'key',
  ARCHIVED: '_archived',
  ARCHIVED_AT: '_archivedAt',
  CREATED_AT: '_createdAt',
  UPDATED_AT: '_updatedAt',
  DELETED: '_deleted',
  DELETED_AT: '_deletedAt',
  /** Server time of the last commit: devices resume after the newest that they hold. */
  SAVED_AT: '_savedAt',
  /** The map of fields that only the server writes. */
  PROTECTED: 'protected',
  VERSION: '_version',
  /** Local rows only. */
  SYNC_STATUS: '_syncStatus',
  ZUND_CREATED_AT: 'createdAt',
  ZUND_UPDATED_AT: 'updatedAt',
  BUNDLE: '_bundle',
  UPDATING: '_updating',
} as const;

/** What happened to a document between two results of a live query. */
export const CHANGE = { ADDED: 'added', MODIFIED: 'modified', REMOVED: 'removed' } as const;
export type Change = (typeof CHANGE)[keyof typeof CHANGE];

/** Kinds of a batched or local write. */
export const TYPE = { SET: 'SET', UPDATE: 'UPDATE', DELETE: 'DELETE' } as const;
export type WriteType = keyof typeof TYPE;

export const REF_TYPE = { DOC: 'DOC', COLLECTION: 'COLLECTION', QUERY: 'QUERY', REF: 'REF' } as const;

export const SYNC_STATUS = {
  synced: 'synced',
  created: 'created',
  updated: 'updated',
  deleted: 'deleted',
} as const;
export type SyncStatus = keyof typeof SYNC_STATUS;

export const VERSION_COLLECTION = '_versions';
export const VERSION_HISTORY_COLLECTION = '_history';
export const BUNDLES = '_bundles';
export const HISTORY = '_history';
