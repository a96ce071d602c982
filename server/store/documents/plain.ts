/*
 * Converts between the store's tagged values and ordinary JavaScript ones, by recursion in both
 * directions. A round trip can change the type: a reference comes back as text, and bytes are
 * refused because a Buffer is no plain map.
 */
import { type Fields, NULL, toDouble, toNumber, type Value } from './value';

export type Plain = Record<string, unknown>;

/** Values as operations and access rules see them: numbers, texts, dates, lists and maps. */
export const toPlain = (fields: Fields = {}): Plain =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, valueToPlain(value)]));

export const valueToPlain = (value: Value): unknown => {
  if (value.integerValue !== undefined || value.doubleValue !== undefined) return toNumber(value);
  // A Date holds whole milliseconds, so finer digits of the timestamp are lost.
  if (value.timestampValue !== undefined) return new Date(value.timestampValue);
  if (value.arrayValue) return (value.arrayValue.values ?? []).map(valueToPlain);
  if (value.mapValue) return toPlain(value.mapValue.fields);
  if (value.bytesValue !== undefined) return Buffer.from(value.bytesValue, 'base64');
  // With `??` an empty text and false survive; `||` would turn them into null.
  return value.stringValue ?? value.booleanValue ?? value.referenceValue ?? value.geoPointValue ?? null;
};

export const isPlainMap = (value: unknown): value is Plain => {
  if (typeof value !== 'object' || value === null) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
};

export const valueFromPlain = (value: unknown): Value => {
  if (value === null) return NULL;
  if (value instanceof Date) return { timestampValue: value.toISOString() };
  if (Array.isArray(value)) return { arrayValue: { values: value.map(valueFromPlain) } };
  if (typeof value === 'string') return { stringValue: value };
  if (typeof value === 'boolean') return { booleanValue: value };
  if (typeof value === 'number') {
    return Number.isSafeInteger(value) && !Object.is(value, -0)
      ? { integerValue: String(value) }
      : toDouble(value);
  }
  // An undefined field ends here too, so it fails the whole conversion instead of being left out.
  if (!isPlainMap(value)) throw new TypeError(`A document cannot hold a value of type ${typeof value}`);
  return {
    mapValue: {
      fields: Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, valueFromPlain(inner)])),
    },
  };
};
