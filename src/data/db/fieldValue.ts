/**
 * Values that stand for a change instead of a content. The upload turns them into the cloud's own ones, the row store
 * applies them to local rows.
 */
export const TIMESTAMP = '__TIMESTAMP__';
export const DELETE = '__DELETE__';
export const INCREMENT = '__INCREMENT__';
export const ARRAY_UNION = '__ARRAY_UNION__';
export const ARRAY_REMOVE = '__ARRAY_REMOVE__';

export type Sentinel =
  | { type: typeof TIMESTAMP | typeof DELETE }
  | { type: typeof INCREMENT; value: number }
  | { type: typeof ARRAY_UNION | typeof ARRAY_REMOVE; value: unknown };

export const FieldValue = {
  serverTimestamp: () => ({ type: TIMESTAMP }) as const,
  delete: () => ({ type: DELETE }) as const,
  increment: (value: number) => ({ type: INCREMENT, value }) as const,
  /** Adds one element: a list becomes one element as a whole. */
  arrayUnion: (value: unknown) => ({ type: ARRAY_UNION, value }) as const,
  arrayRemove: (value: unknown) => ({ type: ARRAY_REMOVE, value }) as const,
};

/** The same for nodes of the realtime database, where the timestamp is a bare text. */
export const ServerValue = {
  TIMESTAMP,
  increment: FieldValue.increment,
} as const;
