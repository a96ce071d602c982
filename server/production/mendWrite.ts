import isEqual from 'lodash/isEqual';
import omitBy from 'lodash/omitBy';
import { type Cloud, type Data, erase, isMap } from '../operations/cloud';
import { changes, sizeOf } from '../operations/records';
import { findDocumentRule } from '../rules/index';
import { fits, type Shape } from '../rules/shapes';

/** Of a map only those entries go back that no client may store. */
const mendField = (old: unknown, now: unknown, shape: Shape) => {
  if (typeof shape !== 'object' || !('each' in shape) || !isMap(now)) return old;
  const known = isMap(old) ? old : {};
  const entries = Object.entries(now).flatMap(([key, entry]) => {
    if (fits({ [key]: entry }, shape, known)) return [[key, entry]];
    return Object.hasOwn(known, key) ? [[key, known[key]]] : [];
  });
  const mended = Object.fromEntries(entries) as Data;
  return fits(mended, shape, old) ? mended : old;
};

/** The fields of a document that hold what no client may store there, as they should be. */
const findMended = (path: string, before: Data, now: Data): Data => {
  const { fields = {}, largest = Infinity } = findDocumentRule(path)?.rule.update ?? {};
  const isTooLarge = sizeOf(now) > Math.max(largest, sizeOf(before));
  const mended = Object.entries(fields).flatMap(([field, shape]) => {
    const [old, value] = [before[field], now[field]];
    if (isTooLarge ? isEqual(old, value) || shape === 'time' : fits(value, shape, old)) return [];
    return [[field, (isTooLarge ? old : mendField(old, value, shape)) ?? erase]];
  });
  return Object.fromEntries(mended) as Data;
};

/**
 * The cloud's access rules have no loops: they see neither the entries of a map nor the size of a document. So what our
 * own server refuses is taken back here, right after it was written. Gives what then is left of the write.
 */
export const mendWrite = async (cloud: Cloud, path: string, before: Data, after: Data): Promise<Data> => {
  const written = findMended(path, before, after);
  if (!Object.keys(written).length) return after;
  await cloud.transaction(async transaction => {
    const now = await transaction.get(path);
    const mended = now && findMended(path, before, now);
    if (mended && Object.keys(mended).length) transaction.update(path, changes(mended));
  });
  return omitBy({ ...after, ...written }, value => value === erase);
};
