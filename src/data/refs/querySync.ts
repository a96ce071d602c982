import isEqual from 'lodash/isEqual';
import isNil from 'lodash/isNil';
import omit from 'lodash/omit';
import omitBy from 'lodash/omitBy';
import { internalError } from '../../core/errors';
import type { QueryObj } from '../db/queryObj';
import { CHANGE, META_FIELDS } from '../db/vocabulary';
import type { OnError, Release } from '../local/types';
import type { OnDelivery } from './confirmed';
import { remoteAdapter } from './remoteAdapter';
import type { CollectionRef, DocRecord, SyncedChange } from './types';

const { PROTECTED, SAVED_AT } = META_FIELDS;
/** Set anew by each write of a row. */
const STAMPS = Object.values(META_FIELDS).filter(name => name !== PROTECTED && name !== SAVED_AT);
/** A row may have lost its empty fields. */
const toContent = (doc: DocRecord) => omitBy(omit(doc, STAMPS), isNil);

/**
 * Makes a collection equal to what a query finds at the server: any other document of it goes. Compares with the rows, not
 * with the last answer, so it also takes up what changed while the app was closed. The first answer is told also when it
 * changes nothing.
 */
export const onQuerySync = (
  ref: CollectionRef,
  query: QueryObj,
  onChange?: (changes: SyncedChange[]) => void,
  onError?: OnError,
): Release => {
  let isReleased = false;
  let isFirst = true;

  const sync = async (docs: DocRecord[]) => {
    const rest = new Map((await ref.get()).map(row => [row.key, row]));
    const batch = ref.batch();
    const changes: SyncedChange[] = [];
    for (const data of docs) {
      const id = data.key;
      const row = rest.get(id);
      rest.delete(id);
      if (row && isEqual(toContent(row), toContent(data))) continue;
      changes.push({ id, type: row ? CHANGE.MODIFIED : CHANGE.ADDED, data });
      batch.set(id, data);
    }
    for (const [id, data] of rest) {
      changes.push({ id, type: CHANGE.REMOVED, data });
      batch.delete(id);
    }
    if (isReleased || !(changes.length || isFirst)) return;
    if (changes.length) await batch.commit();
    isFirst = false;
    onChange?.(changes);
  };

  const deliver: OnDelivery = async ({ docs }) => {
    try {
      await sync(docs);
    } catch (error) {
      internalError(error, 'onQuerySync');
      throw error;
    }
  };
  const release = remoteAdapter.onQuerySnapshot(query, deliver, onError);
  return () => {
    isReleased = true;
    release();
  };
};
