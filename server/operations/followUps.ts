import type { Data, Found, Transaction } from './cloud';

/** What a client has changed in a document without an operation; the access rules have let it through. */
interface DirectWrite extends Found {
  uid: string;
  before: Data;
  /** Dotted paths of the fields that it named. */
  fields: string[];
}

/** Writes here join the commit of what they follow, and nothing follows them. */
interface FollowUpCall {
  set: (path: string, data: Data) => void;
  update: Transaction['update'];
  id: () => string;
  get: (path: string) => Data | undefined;
}

/** What the server adds to a direct write. */
export type FollowUp = (call: FollowUpCall, write: DirectWrite) => void;
