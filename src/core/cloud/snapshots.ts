import type { DocumentSnapshot, QuerySnapshot, Timestamp } from 'firebase/firestore';
import isPlainObject from 'lodash/isPlainObject';
import mapValues from 'lodash/mapValues';

export type DocumentData = Record<string, unknown> & { key: string };

/** The client for plain requests has a class of its own for them. What is stored holds no functions. */
const isTimestamp = (value: unknown): value is Timestamp =>
  typeof (value as Timestamp | null | undefined)?.toDate === 'function';

const withDates = (value: unknown): unknown => {
  if (isTimestamp(value)) return value.toDate();
  if (Array.isArray(value)) return value.map(withDates);
  return isPlainObject(value) ? mapValues(value as object, withDates) : value;
};

const getData = (snapshot: DocumentSnapshot): DocumentData | null => {
  const data = snapshot.data({ serverTimestamps: 'estimate' });
  return data ? { ...(withDates(data) as object), key: snapshot.id } : null;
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
