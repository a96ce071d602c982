import {
  collection,
  collectionGroup,
  documentId,
  endAt,
  endBefore,
  type Firestore,
  limit,
  limitToLast,
  orderBy,
  type Query,
  query,
  startAfter,
  startAt,
  where,
} from 'firebase/firestore';
import { CURSORS, type QueryObj } from '../db/queryObj';
import { META_FIELDS, REF_TYPE } from '../db/vocabulary';
import type { DocRef } from './types';

const cursorBuilders = { startAt, startAfter, endAt, endBefore };

/** The id is no field of a stored document. */
const toField = (name: string) => (name === META_FIELDS.KEY ? documentId() : name);

const toCursorValue = (value: unknown) =>
  (value as DocRef | undefined)?.type === REF_TYPE.DOC ? (value as DocRef).id : value;

/** A query of the cloud client from our description. */
export const toCloudQuery = (firestore: Firestore, description: QueryObj): Query => {
  const parts = description.toJSON();
  return query(
    parts.isCollectionGroup ? collectionGroup(firestore, parts.from) : collection(firestore, parts.from),
    ...(parts.where ?? []).map(({ field, op, value }) => where(toField(field), op, value)),
    ...(parts.orderBy ?? []).map(({ field, direction }) => orderBy(toField(field), direction)),
    ...CURSORS.flatMap(name => {
      const values = parts[name];
      return values ? [cursorBuilders[name](...values.map(toCursorValue))] : [];
    }),
    ...(parts.limit ? [limit(parts.limit)] : []),
    ...(parts.limitToLast ? [limitToLast(parts.limitToLast)] : []),
  );
};
