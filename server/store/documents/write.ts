import { Fault } from './fault';
import { encodeValue } from './order';
import type { StoredDocument } from './query';
import {
  type FieldPath,
  type Fields,
  getField,
  isNumber,
  NULL,
  toDouble,
  toNumber,
  type Value,
  withField,
} from './value';

export type Transform = { path: FieldPath } & (
  | { kind: 'time' }
  | { kind: 'increment' | 'maximum' | 'minimum'; value: Value }
  | { kind: 'append' | 'remove'; values: Value[] }
);

export interface Write {
  /** "verify" changes nothing; only its condition counts. */
  kind: 'update' | 'delete' | 'verify';
  path: string;
  fields: Fields;
  /** The fields to change; without it the document is replaced. */
  mask?: FieldPath[];
  transforms: Transform[];
  exists?: boolean;
  /** The time of the version that the writer has seen. */
  updated?: number;
}

export interface Change {
  path: string;
  before?: StoredDocument;
  after?: StoredDocument;
}

export interface WriteResult {
  /** Missing for a removal. */
  updated?: number;
  transforms: Value[];
}

/** Hears of each write with the document before and after it, and throws to stop them all. */
export type WriteCheck = (
  write: Write,
  before: StoredDocument | undefined,
  after: StoredDocument | undefined,
) => void;

/** Works the writes out one after the other, each on what the earlier ones left. */
export const settleWrites = (
  writes: Write[],
  time: number,
  get: (path: string) => StoredDocument | undefined,
  check?: WriteCheck,
) => {
  const changes = new Map<string, Change>();
  const results = writes.map((write): WriteResult => {
    const { path, kind } = write;
    const change = changes.get(path) ?? { path, before: get(path) };
    const old = 'after' in change ? change.after : change.before;
    // The right comes first: a refusal by the condition would tell strangers what is stored.
    if (kind === 'verify') {
      check?.(write, old, old);
      checkCondition(write, old);
      return { updated: old?.updated, transforms: [] };
    }
    const update = kind === 'update' ? applyUpdate(write, old?.fields, time) : undefined;
    const after = update && { path, fields: update.fields, created: old?.created ?? time, updated: time };
    check?.(write, old, after);
    checkCondition(write, old);
    changes.set(path, { ...change, after });
    return { updated: after?.updated, transforms: update?.results ?? [] };
  });
  return { results, changes: [...changes.values()].filter(({ before, after }) => before ?? after) };
};

const checkCondition = (write: Write, document: StoredDocument | undefined) => {
  if (write.exists === true && !document)
    throw new Fault('NOT_FOUND', `No document to update: ${write.path}`);
  if (write.exists === false && document)
    throw new Fault('ALREADY_EXISTS', `Document already exists: ${write.path}`);
  if (write.updated !== undefined && document?.updated !== write.updated) {
    throw new Fault('FAILED_PRECONDITION', `The document has changed: ${write.path}`);
  }
};

/** The fields after an update, and the answer to each transform. */
const applyUpdate = (write: Write, old: Fields | undefined, time: number) => {
  let fields = write.fields;
  if (write.mask) {
    fields = old ?? {};
    for (const path of write.mask) fields = withField(fields, path, getField(write.fields, path));
  }
  const results: Value[] = [];
  for (const transform of write.transforms) {
    const value = transformed(transform, getField(fields, transform.path), time);
    fields = withField(fields, transform.path, value);
    results.push('values' in transform ? NULL : value);
  }
  return { fields, results };
};

const transformed = (transform: Transform, old: Value | undefined, time: number): Value => {
  const list = old?.arrayValue?.values ?? [];
  switch (transform.kind) {
    case 'time':
      return { timestampValue: new Date(time).toISOString() };
    case 'increment':
      return isNumber(old) ? add(old, transform.value) : transform.value;
    case 'maximum':
      return isNumber(old) && toNumber(old) >= toNumber(transform.value) ? old : transform.value;
    case 'minimum':
      return isNumber(old) && toNumber(old) <= toNumber(transform.value) ? old : transform.value;
    case 'append': {
      const values = [...list];
      const held = new Set(list.map(identity));
      for (const value of transform.values) {
        if (!held.has(identity(value))) values.push(value);
        held.add(identity(value));
      }
      return { arrayValue: { values } };
    }
    case 'remove': {
      const gone = new Set(transform.values.map(identity));
      return { arrayValue: { values: list.filter(value => !gone.has(identity(value))) } };
    }
  }
};

const identity = (value: Value) => encodeValue(value).toString('latin1');

const MAX = 2n ** 63n - 1n;
const add = (a: Value, b: Value): Value => {
  if (a.integerValue === undefined || b.integerValue === undefined)
    return toDouble(toNumber(a) + toNumber(b));
  const sum = BigInt(a.integerValue) + BigInt(b.integerValue);
  return { integerValue: String(sum > MAX ? MAX : sum < -MAX - 1n ? -MAX - 1n : sum) };
};
