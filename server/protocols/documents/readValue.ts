/*
 * Builds the store's values, fields and paths out of parsed JSON of unknown shape. The small
 * readers check one type each, and the larger ones are put together from them. `readValue` and
 * `readFields` call each other for nested maps and hand on the depth, which ends the recursion.
 * Several readers also bring their input into one spelling: integers lose leading zeros, times
 * lose digits after the sixth, and base64 is encoded anew.
 */
import { invalid } from '../../store/documents/fault';
import { isDocumentPath, isPath, isReserved } from '../../store/documents/path';
import {
  type FieldPath,
  type Fields,
  NULL,
  parseFieldPath,
  toDouble,
  type Value,
} from '../../store/documents/value';
import { isObject } from '../http';

/** Everything in this file takes what a client sent, and either returns it checked or throws. */

const MAX_DEPTH = 20;
/**
 * Counted in UTF-8 bytes, not characters: 'é' takes two, so 750 of them just fit.
 */
const MAX_NAME_BYTES = 1500;
/**
 * Only the shape is checked here, in UTC and with up to nine decimals. Month 13 would match, which
 * is why `readTime` also asks `Date.parse`.
 */
const TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,9})?Z$/;

export const readObject = (sent: unknown, what: string): Record<string, unknown> => {
  if (!isObject(sent)) throw invalid(`${what} must be an object.`);
  return sent;
};

export const readList = (sent: unknown, what: string): unknown[] => {
  if (sent === undefined || sent === null) return [];
  if (!Array.isArray(sent)) throw invalid(`${what} must be a list.`);
  return sent;
};

export const readText = (sent: unknown, what: string): string => {
  if (typeof sent !== 'string') throw invalid(`${what} must be a text.`);
  return sent;
};

/** Numbers may come as texts, and those that are absent as nothing. */
export const readCount = (sent: unknown, what: string): number | undefined => {
  if (sent === undefined || sent === null) return undefined;
  // A count may come wrapped: { value: 5 } gives 5, and an object without a value gives 0. The
  // text '10' gives 10.
  const number = Number(isObject(sent) ? (sent.value ?? 0) : sent);
  // Fractions, negative numbers, NaN and anything above 2^53 - 1 end here.
  if (!Number.isSafeInteger(number) || number < 0) throw invalid(`${what} must be a whole number.`);
  return number;
};

export const readTime = (sent: unknown): string => {
  const text = readText(sent, 'A time');
  if (!TIME.test(text) || Number.isNaN(Date.parse(text))) throw invalid(`Invalid time: ${text.slice(0, 40)}`);
  // Microseconds are all that is kept.
  return text.replace(/(\.\d{6})\d+Z$/, '$1Z');
};

export const readFieldPath = (sent: unknown): FieldPath => {
  const text = readText(sent, 'A field path');
  // The length is checked first, so that an overlong text is never parsed. The factor leaves room
  // for paths of several names; each name is measured by itself below.
  const path = text.length <= MAX_NAME_BYTES * 4 ? parseFieldPath(text) : undefined;
  if (!path || path.length > MAX_DEPTH) throw invalid(`Invalid field path: ${text.slice(0, 100)}`);
  // `__name__` is let through only as the whole path, where it means the name of the document.
  // Inside a longer path it is checked like other names.
  for (const name of path) if (name !== '__name__' || path.length > 1) checkFieldName(name);
  return path;
};

const checkFieldName = (name: string) => {
  if (!name || isReserved(name) || Buffer.byteLength(name) > MAX_NAME_BYTES) {
    throw invalid(`Invalid field name: '${name.slice(0, 100)}'`);
  }
};

/**
 * The match takes in the slash after 'documents', so cutting it off leaves 'a/b'. The name may
 * also end right there, which stands for the root and gives an empty path.
 */
const ROOT = /^projects\/[^/]+\/databases\/[^/]+\/documents(?:\/|$)/;

/** "projects/P/databases/D/documents/a/b" becomes "a/b". `forBounds` allows names that only queries use. */
export const readPath = (sent: unknown, forBounds = false): string => {
  const name = readText(sent, 'A name');
  const root = ROOT.exec(name)?.[0];
  if (!root) throw invalid(`Invalid name: ${name.slice(0, 200)}`);
  const path = name.slice(root.length);
  if (path && !isPath(path, forBounds)) throw invalid(`Invalid name: ${name.slice(0, 200)}`);
  return path;
};

export const readDocumentPath = (sent: unknown): string => {
  const path = readPath(sent);
  if (!isDocumentPath(path)) throw invalid(`'${path.slice(0, 200)}' is not the name of a document.`);
  return path;
};

/**
 * `depth` is handed on as it is, since the map case of `readValue` has already added one.
 */
export const readFields = (sent: unknown, depth = 0): Fields => {
  if (sent === undefined || sent === null) return {};
  const entries = Object.entries(readObject(sent, 'Fields'));
  return Object.fromEntries(
    entries.map(([name, value]) => {
      checkFieldName(name);
      return [name, readValue(value, depth)];
    }),
  );
};

/**
 * `inList` is true only for the direct elements of a list. A map in between resets it, so a list
 * of maps that hold lists passes, while a list in a list is refused.
 */
export const readValue = (sent: unknown, depth = 0, inList = false): Value => {
  if (depth > MAX_DEPTH) throw invalid(`A value is nested deeper than ${MAX_DEPTH} levels.`);
  // The first key alone decides the kind. An empty object gets the kind '' and ends in the default
  // case.
  const [[kind, value] = ['', undefined]] = Object.entries(readObject(sent, 'A value'));
  switch (kind) {
    case 'nullValue':
      return NULL;
    case 'booleanValue':
      if (typeof value !== 'boolean') throw invalid('A boolean must be true or false.');
      return { booleanValue: value };
    case 'integerValue':
      return { integerValue: readInteger(value) };
    case 'doubleValue':
      return readDouble(value);
    case 'timestampValue':
      return { timestampValue: readTime(value) };
    case 'stringValue':
      return { stringValue: readText(value, 'A text value') };
    case 'bytesValue':
      // Decoding and encoding again gives equal bytes equal texts: 'YQ' becomes 'YQ=='.
      return { bytesValue: Buffer.from(readText(value, 'A bytes value'), 'base64').toString('base64') };
    case 'referenceValue':
      // Called for its check only; the value keeps the full name, with project and database.
      readPath(value, true);
      return { referenceValue: readText(value, 'A reference') };
    case 'geoPointValue': {
      const { latitude = 0, longitude = 0 } = readObject(value, 'A geo point');
      // Written as a negation so that NaN, for which every comparison is false, is refused too.
      if (!(Math.abs(Number(latitude)) <= 90 && Math.abs(Number(longitude)) <= 180))
        throw invalid('Invalid geo point.');
      return { geoPointValue: { latitude: Number(latitude), longitude: Number(longitude) } };
    }
    case 'arrayValue': {
      if (inList) throw invalid('A list cannot hold another list.');
      const values = readList(readObject(value, 'A list value').values, 'A list value');
      return { arrayValue: { values: values.map(inner => readValue(inner, depth + 1, true)) } };
    }
    case 'mapValue':
      return { mapValue: { fields: readFields(readObject(value, 'A map value').fields, depth + 1) } };
    default:
      throw invalid(`Unknown kind of value: ${kind.slice(0, 40)}`);
  }
};

const readInteger = (sent: unknown) => {
  const text = String(sent);
  // The pattern comes first because `BigInt` throws an error of its own on other texts. Nineteen
  // digits can still be too many: 9223372036854775808 wraps to a negative number, differs from
  // itself and is refused.
  if (!/^-?\d{1,19}$/.test(text) || BigInt.asIntN(64, BigInt(text)) !== BigInt(text)) {
    throw invalid(`Not a 64-bit integer: ${text.slice(0, 40)}`);
  }
  // '007' becomes '7' and '-0' becomes '0'.
  return String(BigInt(text));
};

const readDouble = (sent: unknown) => {
  const number = Number(sent);
  // The text 'NaN' is allowed by name, since `Number` gives NaN for it just as for 'abc', which is
  // refused. 'Infinity' passes as a number.
  if (typeof sent !== 'number' && !(typeof sent === 'string' && (sent === 'NaN' || !Number.isNaN(number)))) {
    throw invalid('Invalid number.');
  }
  return toDouble(number);
};
