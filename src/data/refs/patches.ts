/** What the data layer adds to the caller's data: the meta fields of each kind of write. */
import { getSyncTimestamp } from '../../core/clock';
import type { DocData } from '../db/doc';
import { CHANGE, FieldValue, META_FIELDS } from '../db/vocabulary';
import type { DocRecord, LoadedChange, PrepareData } from './types';

const { ARCHIVED, ARCHIVED_AT, CREATED_AT, DELETED, DELETED_AT, UPDATED_AT } = META_FIELDS;
const { ZUND_CREATED_AT, ZUND_UPDATED_AT } = META_FIELDS;

const stamp = (...names: string[]) => Object.fromEntries(names.map(name => [name, getSyncTimestamp()]));

/** Callers may set the flags of `before`, but never the fields of `after`. */
const createPatch =
  (before: DocData, after: () => DocData) =>
  (data: DocData = {}, onPrepareData?: PrepareData): DocData => ({
    ...before,
    ...(onPrepareData ? onPrepareData(data) : data),
    ...after(),
    ...stamp(UPDATED_AT, ZUND_UPDATED_AT),
  });

const FLAGS = { [DELETED]: false, [ARCHIVED]: false };

export const prepareCreateData = createPatch(FLAGS, () => stamp(CREATED_AT, ZUND_CREATED_AT));
export const prepareSetData = createPatch(FLAGS, () => ({}));
export const prepareUpdateData = createPatch({}, () => ({}));
export const getDeleteData = createPatch({}, () => ({ [DELETED]: true, ...stamp(DELETED_AT) }));
export const getArchiveData = createPatch({}, () => ({ [ARCHIVED]: true, ...stamp(ARCHIVED_AT) }));
export const getUnarchiveData = createPatch({}, () => ({
  [ARCHIVED]: false,
  [ARCHIVED_AT]: FieldValue.delete(),
}));

/** Documents of the cloud, parted by what becomes of their rows. */
export interface Sorted {
  changed: DocRecord[];
  /** Their ids. */
  deleted: string[];
}

export const getChangedAndDeleted = (docs: DocRecord[]): Sorted => ({
  changed: docs.filter(doc => !doc[DELETED]),
  deleted: docs.filter(doc => doc[DELETED]).map(({ key }) => key),
});

export const isGone = ({ type, data }: LoadedChange) => type === CHANGE.REMOVED || Boolean(data[DELETED]);

export const getChangedAndDeletedFromChanges = (changes: LoadedChange[]): Sorted => ({
  changed: changes.filter(change => !isGone(change)).map(({ data }) => data),
  deleted: changes.filter(isGone).map(({ data }) => data.key),
});

/** How far the load of an empty collection has come. */
export const NOTHING_SAVED = new Date(0);

/** How far a load has come; nothing when a document does not say when it was saved. */
export const getLastSavedAt = (docs: DocRecord[]): Date | undefined => {
  let last: Date | undefined;
  for (const { [META_FIELDS.SAVED_AT]: savedAt } of docs) {
    if (!(savedAt instanceof Date)) return undefined;
    if (!last || savedAt > last) last = savedAt;
  }
  return last;
};
