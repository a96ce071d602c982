/** The form in which data goes to the cloud: its own values in place of ours, without what only local rows carry. */
import isPlainObject from 'lodash/isPlainObject';
import mapValues from 'lodash/mapValues';
import omit from 'lodash/omit';
import {
  databaseIncement,
  databaseTIMESTAMP,
  firestoreArrayRemove,
  firestoreArrayUnion,
  firestoreDeleteValue,
  firestoreIncrement,
  firestoreServerTimestamp,
} from '../../core/cloud/data';
import type { DocData } from '../db/doc';
import { ARRAY_REMOVE, ARRAY_UNION, DELETE, INCREMENT, TIMESTAMP } from '../db/fieldValue';
import { META_FIELDS } from '../db/vocabulary';

const LOCAL_FIELDS = [META_FIELDS.KEY, META_FIELDS.SYNC_STATUS];

type Marked = Record<string, unknown> & { type?: unknown; value?: unknown };

const FIRESTORE_VALUES = new Map<unknown, (value: unknown) => unknown>([
  [TIMESTAMP, firestoreServerTimestamp],
  [DELETE, firestoreDeleteValue],
  [INCREMENT, value => firestoreIncrement((value as number | null) ?? 1)],
  [ARRAY_UNION, firestoreArrayUnion],
  [ARRAY_REMOVE, firestoreArrayRemove],
]);

/** Whether it stands for a change instead of a content. */
export const isFieldValue = (value: object) => FIRESTORE_VALUES.has((value as Marked).type);

const toFirestore = (value: unknown): unknown => {
  if (value === undefined) return null;
  if (Array.isArray(value)) return value.map(toFirestore);
  if (!isPlainObject(value)) return value;
  const record = value as Marked;
  const create = FIRESTORE_VALUES.get(record.type);
  return create ? create(record.value) : mapValues(record, toFirestore);
};

/** Of a document. Its `_savedAt` is always the server's time: other devices resume their loads by it. */
export const prepareFirestoreData = (patch: DocData): DocData => ({
  ...mapValues(omit(patch, LOCAL_FIELDS), toFirestore),
  [META_FIELDS.SAVED_AT]: firestoreServerTimestamp(),
});

const toDatabase = (value: unknown): unknown => {
  if (value === TIMESTAMP) return databaseTIMESTAMP;
  if (value === undefined || value === null) return null;
  if (Array.isArray(value)) return value.map(toDatabase);
  if (typeof value !== 'object') return value;
  const record = value as Marked;
  if (record.type === INCREMENT) return databaseIncement((record.value as number | null) ?? 1);
  return mapValues(record, toDatabase);
};

/** Of a realtime node. */
export const prepareDatabaseData = (value: unknown): unknown => {
  const converted = toDatabase(value);
  return isPlainObject(converted) ? omit(converted as DocData, LOCAL_FIELDS) : converted;
};
