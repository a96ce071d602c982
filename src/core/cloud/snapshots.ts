import type { DocumentSnapshot, QuerySnapshot, Timestamp } from 'firebase/firestore';
import isPlainObject from 'lodash/isPlainObject';
import mapValues from 'lodash/mapValues';
import omit from 'lodash/omit';

type DocumentData = Record<string, unknown> & { key: string };

/** The client for plain requests has a class of its own for them. What is stored holds no functions. */
const isTimestamp = (value: unknown): value is Timestamp =>
  typeof (value as Timestamp | null | undefined)?.toDate === 'function';

/** "__DELETE__" and the like: the data layer takes a record of such a type for a change that the user has made. */
const isCommand = ({ type }: { type?: unknown }) => typeof type === 'string' && /^__[A-Z_]+__$/.test(type);

const toPlain = (value: unknown): unknown => {
  if (isTimestamp(value)) return value.toDate();
  if (Array.isArray(value)) return value.map(toPlain);
  if (!isPlainObject(value)) return value;
  const record = value as object;
  // Anybody can have stored one. Without its type it is a record as any other.
  return mapValues(isCommand(record) ? omit(record, 'type') : record, toPlain);
};

const getData = (snapshot: DocumentSnapshot): DocumentData | null => {
  const data = snapshot.data({ serverTimestamps: 'estimate' });
  return data ? { ...(toPlain(data) as object), key: snapshot.id } : null;
};

type Snapshot = DocumentSnapshot | QuerySnapshot | DocumentSnapshot[];

/** Plain records with the document's id as `key` and dates for times; null for a document that does not exist. */
export function getDataFromSnapshot(snapshot: DocumentSnapshot): DocumentData | null;
export function getDataFromSnapshot(snapshot: QuerySnapshot): DocumentData[];
export function getDataFromSnapshot(snapshot: DocumentSnapshot[]): (DocumentData | null)[];
export function getDataFromSnapshot<Empty extends null | undefined>(snapshot: Empty): Empty;
export function getDataFromSnapshot(snapshot: Snapshot | null | undefined) {
  if (!snapshot) return snapshot;
  if (Array.isArray(snapshot)) return snapshot.map(getData);
  return 'docs' in snapshot ? snapshot.docs.map(getData) : getData(snapshot);
}
