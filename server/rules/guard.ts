import type { Comparison, Data } from '../operations/cloud';

/** Who asks; undefined is somebody who has not signed in. */
export interface Caller {
  uid: string;
  email?: string;
  emailVerified?: boolean;
  /** The account is gone, or never had a way to sign in again. Such a caller may do no more than who has not signed in. */
  stranger?: boolean;
  /** Only when a test starts the server. */
  administrator?: boolean;
}

export interface DocumentQuery {
  /** Path of the collection, or the collection's name for a group. */
  from: string;
  group: boolean;
  /** Conditions that every result meets (those inside an "or" are left out). */
  where: [field: string, comparison: Comparison, value: unknown][];
}

export interface DocumentWrite {
  path: string;
  before?: Data;
  /** Undefined for a removal. */
  after?: Data;
  /** Dotted paths of the fields that the write names. */
  fields: string[];
  /** Those among them that take the server's time. */
  stamped: string[];
}

/** Decides every direct access of a client. Reads of other documents see the state before the write. */
export interface Guard {
  readDocument(caller: Caller | undefined, path: string, data: Data | undefined): boolean;
  /** True only when no possible result is one that the caller may not see. */
  queryDocuments(caller: Caller | undefined, query: DocumentQuery): boolean;
  writeDocument(caller: Caller | undefined, write: DocumentWrite): boolean;
  readNode(caller: Caller | undefined, path: string): boolean;
  /** `value` is what the node will hold; null removes it. */
  writeNode(caller: Caller | undefined, path: string, value: unknown): boolean;
}
