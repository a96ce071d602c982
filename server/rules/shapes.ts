import isEqual from 'lodash/isEqual';
import { isMap } from '../operations/cloud';

/** What a client may store in a field or node. Nothing is always fine, and so is null where it is not `neverNull`. */
export type Shape =
  | 'number'
  | 'flag'
  | 'time'
  /** Of so many characters at most. */
  | { text: number }
  | { either: readonly Shape[] }
  | { fields: { readonly [name: string]: Shape }; neverNull?: true }
  /** A map by ids. */
  | { each: Shape; most: number; neverNull?: true }
  | { list: Shape; most: number };

const mapOf = (value: unknown) => (isMap(value) ? value : {});
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** Keys lead into maps of the app, where each object has some of its own, and into paths. */
const isKey = (key: string) => /^(?!__.*__$)[\w-]{1,128}$/.test(key) && !(key in Object.prototype);

export const isNeverNull = (shape: Shape) =>
  typeof shape === 'object' && 'neverNull' in shape && !!shape.neverNull;

/** What was stored `before` may stay as it is, whatever it is: an old record must not lock its owner out. */
export const fits = (value: unknown, shape: Shape, before?: unknown): boolean => {
  if (value === undefined || isEqual(value, before)) return true;
  if (value === null) return !isNeverNull(shape);
  if (shape === 'number') return Number.isFinite(value);
  if (shape === 'flag') return typeof value === 'boolean';
  if (shape === 'time') return value instanceof Date;
  if ('text' in shape) return typeof value === 'string' && value.length <= shape.text;
  if ('either' in shape) return shape.either.some(one => fits(value, one));
  if ('list' in shape) {
    const old = listOf(before);
    const isKnown = (item: unknown) => old.some(known => isEqual(known, item));
    const mayBeThere = (item: unknown) => fits(item, shape.list) || isKnown(item);
    return (
      Array.isArray(value) && value.length <= Math.max(shape.most, old.length) && value.every(mayBeThere)
    );
  }
  if (!isMap(value)) return false;
  const old = mapOf(before);
  const entries = Object.entries(value);
  if ('fields' in shape) {
    return entries.every(([name, inner]) =>
      Object.hasOwn(shape.fields, name)
        ? fits(inner, shape.fields[name] as Shape, old[name])
        : isEqual(inner, old[name]),
    );
  }
  return (
    entries.length <= Math.max(shape.most, Object.keys(old).length) &&
    entries.every(
      ([key, inner]) => (isKey(key) || Object.hasOwn(old, key)) && fits(inner, shape.each, old[key]),
    )
  );
};

/** Of what lies at a path below a node; undefined where nothing may. */
export const shapeBelow = (shape: Shape, [key, ...deeper]: readonly string[]): Shape | undefined => {
  if (key === undefined) return shape;
  if (typeof shape !== 'object' || !('fields' in shape) || !Object.hasOwn(shape.fields, key))
    return undefined;
  return shapeBelow(shape.fields[key] as Shape, deeper);
};
