import { type Cloud, Computed } from '../../operations/cloud';
import type { RealtimeStore } from '../../store/realtime';
import { parsePath, type Tree } from '../../store/tree';
import { isObject } from '../http';

/** Realtime nodes as server operations see them. */
export const operationNodes = (store: RealtimeStore): Cloud['realtime'] => ({
  get: async path => withLists(store.read(parsePath(path))),
  update: async changes =>
    store.write(Object.entries(changes).map(([path, value]) => store.settle(parsePath(path), toSent(value)))),
});

/** The computed values as they look on the wire. */
const toSent = (value: unknown): unknown => {
  if (value instanceof Computed) {
    if (value.kind === 'time') return { '.sv': 'timestamp' };
    if (value.kind === 'increment') return { '.sv': { increment: value.value } };
    if (value.kind === 'erase') return null;
    throw new Error('Realtime nodes have no lists to add to');
  }
  if (value instanceof Date) return value.getTime();
  if (Array.isArray(value)) return value.map(toSent);
  return isObject(value)
    ? Object.fromEntries(Object.entries(value).map(([key, child]) => [key, toSent(child)]))
    : value;
};

/** As official clients do: a branch whose keys are numbers, more than half of them there, is a list. */
const withLists = (value: Tree): unknown => {
  if (typeof value !== 'object' || value === null) return value;
  const entries = Object.entries(value).map(([key, child]): [string, unknown] => [key, withLists(child)]);
  const isList =
    entries.every(([key]) => /^(0|[1-9]\d*)$/.test(key)) &&
    Math.max(...entries.map(([key]) => Number(key))) < 2 * entries.length;
  return isList ? Object.assign([], Object.fromEntries(entries)) : Object.fromEntries(entries);
};
