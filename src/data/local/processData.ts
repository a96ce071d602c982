import get from 'lodash/get';
import isEqual from 'lodash/isEqual';
import isPlainObject from 'lodash/isPlainObject';
import setWith from 'lodash/setWith';
import unset from 'lodash/unset';
import { getSyncTimestamp } from '../../core/clock';
import type { DocData } from '../db/doc';
import { ARRAY_REMOVE, ARRAY_UNION, DELETE, INCREMENT, type Sentinel, TIMESTAMP } from '../db/fieldValue';

const SENTINELS: readonly unknown[] = [TIMESTAMP, DELETE, INCREMENT, ARRAY_UNION, ARRAY_REMOVE];

const isSentinel = (value: unknown): value is Sentinel =>
  isPlainObject(value) && SENTINELS.includes((value as { type?: unknown }).type);

const toList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** What a field holds after a sentinel; nothing where it removes the field. */
const applySentinel = (sentinel: Sentinel, stored: unknown) => {
  switch (sentinel.type) {
    case TIMESTAMP:
      return getSyncTimestamp();
    case DELETE:
      return undefined;
    case INCREMENT:
      return (typeof stored === 'number' ? stored : 0) + sentinel.value;
    case ARRAY_UNION: {
      const list = toList(stored);
      return list.some(element => isEqual(element, sentinel.value)) ? list : [...list, sentinel.value];
    }
    case ARRAY_REMOVE:
      return toList(stored).filter(element => !isEqual(element, sentinel.value));
  }
};

/** A copy without sentinels. References and other objects with a class stay what they are. */
const resolve = (value: unknown, stored?: unknown): unknown => {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(element => resolve(element));
  if (value instanceof Date) return new Date(value);
  if (isSentinel(value)) return resolve(applySentinel(value, stored));
  if (!isPlainObject(value)) return value;
  const copy: DocData = {};
  for (const [name, field] of Object.entries(value)) {
    const resolved = resolve(field);
    if (resolved !== undefined) copy[name] = resolved;
  }
  return copy;
};

/**
 * A new record: `base` with the fields of `patch`. In the patch of a stored document a dotted name leads into nested
 * records, as in the cloud's updates; a whole document, which has no base, holds its names as they are.
 */
export const processData = (base: DocData, patch: DocData): DocData => {
  const result = resolve(base) as DocData;
  const isStored = Object.keys(base).length > 0;
  for (const [name, value] of Object.entries(patch)) {
    if (value === undefined) continue;
    const path = isStored && name.includes('.') ? name.split('.') : [name];
    const resolved = resolve(value, get(result, path));
    if (resolved === undefined) unset(result, path);
    else setWith(result, path, resolved, Object); // else a name such as "12" would make its parent a list
  }
  return result;
};
