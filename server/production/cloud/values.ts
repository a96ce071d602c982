/*
 * Translates values between the operations and the two databases, walking through lists and maps
 * to any depth. Computed values become the libraries' own markers, which the server resolves when
 * it writes; for documents and for realtime nodes these differ.
 */
import { ServerValue } from 'firebase-admin/database';
import { FieldValue, Timestamp } from 'firebase-admin/firestore';
import { Computed, isMap } from '../../operations/cloud';

/**
 * Changes one level only; the callers pass themselves as `change`, which makes the walk recursive.
 */
const mapInside = (value: unknown, change: (inner: unknown) => unknown): unknown => {
  if (Array.isArray(value)) return value.map(change);
  if (!isMap(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, change(inner)]));
};

/** What a document holds, with plain dates. */
export const fromStored = (value: unknown): unknown =>
  value instanceof Timestamp ? value.toDate() : mapInside(value, fromStored);

export const toStored = (value: unknown): unknown => {
  if (!(value instanceof Computed)) return mapInside(value, toStored);
  // Only a list can be spread into the union and removal below; anything else counts as empty.
  const list = Array.isArray(value.value) ? (value.value as unknown[]) : [];
  switch (value.kind) {
    case 'increment':
      return FieldValue.increment(Number(value.value));
    case 'union':
      return FieldValue.arrayUnion(...list);
    case 'without':
      return FieldValue.arrayRemove(...list);
    case 'time':
      return FieldValue.serverTimestamp();
    case 'erase':
      return FieldValue.delete();
  }
};

export const toNode = (value: unknown): unknown => {
  // Nodes hold JSON, which has no dates, so a date becomes its milliseconds.
  if (value instanceof Date) return value.getTime();
  if (!(value instanceof Computed)) return mapInside(value, toNode);
  if (value.kind === 'time') return ServerValue.TIMESTAMP;
  if (value.kind === 'increment') return ServerValue.increment(Number(value.value));
  // Writing null to a realtime node removes it.
  if (value.kind === 'erase') return null;
  throw new Error('Realtime nodes have no lists to add to');
};
