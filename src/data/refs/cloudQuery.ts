/*
 * Translates our description of a query into one of the cloud client, without sending anything.
 * The source comes first, then filters, sorting, cursors and limits, each left out when the
 * description has none. The client's functions come in as a parameter, so the same translation
 * serves any client with the same set of functions.
 */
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

const CLIENT = {
  collection,
  collectionGroup,
  documentId,
  limit,
  limitToLast,
  orderBy,
  query,
  where,
  startAt,
  startAfter,
  endAt,
  endBefore,
};
/** The functions that make a query. The client for plain requests has its own. */
export type QueryClient = typeof CLIENT;

/** The id is no field of a stored document. */
const toField = (client: QueryClient, name: string) =>
  name === META_FIELDS.KEY ? client.documentId() : name;

/**
 * A cursor may be given as a document reference, of which the client gets the id. Other values,
 * null and undefined among them, pass unchanged.
 */
const toCursorValue = (value: unknown) =>
  (value as DocRef | undefined)?.type === REF_TYPE.DOC ? (value as DocRef).id : value;

/** A query of the cloud client from our description. */
export const toCloudQuery = (firestore: Firestore, description: QueryObj, client = CLIENT): Query => {
  const parts = description.toJSON();
  const toPath = (name: string) => toField(client, name);
  // The order of the parts matters: the client matches cursor values to the sorted fields by
  // position and refuses a cursor that comes before its orderBy. A limit of 0 is left out just
  // like a missing one.
  return client.query(
    client[parts.isCollectionGroup ? 'collectionGroup' : 'collection'](firestore, parts.from),
    ...(parts.where ?? []).map(({ field, op, value }) => client.where(toPath(field), op, value)),
    ...(parts.orderBy ?? []).map(({ field, direction }) => client.orderBy(toPath(field), direction)),
    ...CURSORS.flatMap(name => {
      // The values are spread, one argument for each sorted field: startAfter with [5, 'a']
      // becomes startAfter(5, 'a').
      const values = parts[name];
      return values ? [client[name](...values.map(toCursorValue))] : [];
    }),
    ...(parts.limit ? [client.limit(parts.limit)] : []),
    ...(parts.limitToLast ? [client.limitToLast(parts.limitToLast)] : []),
  );
};
