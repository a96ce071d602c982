/*
 * Puts the write-time values of both databases under names that tell them apart, as the two
 * packages share some names.
 */
import { increment, serverTimestamp } from 'firebase/database';
import {
  arrayRemove,
  arrayUnion,
  deleteField,
  increment as incrementField,
  serverTimestamp as serverTimestampField,
} from 'firebase/firestore';

// What the cloud computes when it writes.

export const firestoreServerTimestamp = serverTimestampField;
export const firestoreDeleteValue = deleteField;
export const firestoreIncrement = incrementField;
export const firestoreArrayUnion = (value: unknown) => arrayUnion(value);
export const firestoreArrayRemove = (value: unknown) => arrayRemove(value);

/**
 * Already called, so this is a value to write; the Firestore counterpart is a function.
 */
export const databaseTIMESTAMP = serverTimestamp();
export const databaseIncement = increment;
