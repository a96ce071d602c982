import { toNumber, type Value } from './value';

/**
 * Every value has a text of bytes that sorts as the value does, so one comparison serves filters, cursors
 * and the index on disk.
 *
 * No text is the beginning of another, and none begins with 0 or 255. So texts can be joined to sort by
 * several fields, turned over bit by bit to sort downwards, and a 0 or 255 behind one is a bound that lies
 * directly before or after all that begins with it. `seal` ends a complete text, to keep it between the two.
 */
export const before = (key: Buffer) => Buffer.concat([key, Buffer.of(0)]);
export const after = (key: Buffer) => Buffer.concat([key, Buffer.of(255)]);
export const seal = (key: Buffer) => Buffer.concat([key, Buffer.of(128)]);
export const turnOver = (key: Buffer) => {
  const turned = Buffer.allocUnsafe(key.length);
  for (let i = 0; i < key.length; i++) turned[i] = 255 - (key[i] ?? 0);
  return turned;
};

// Even numbers: the odd ones beside a type are its bounds.
const TYPE = {
  null: 10,
  boolean: 12,
  number: 14,
  time: 16,
  text: 18,
  bytes: 20,
  reference: 22,
  point: 24,
  list: 26,
  map: 28,
};
const END = Buffer.of(0, 1);
const LIST_END = Buffer.of(2);

export const encodeValue = (value: Value): Buffer => {
  if (value.stringValue !== undefined) return tagged(TYPE.text, encodeBytes(Buffer.from(value.stringValue)));
  if (value.integerValue !== undefined) return tagged(TYPE.number, encodeInteger(value.integerValue));
  if (value.booleanValue !== undefined) return Buffer.of(TYPE.boolean, value.booleanValue ? 2 : 1);
  if (value.timestampValue !== undefined) return tagged(TYPE.time, encodeTime(value.timestampValue));
  if (value.doubleValue !== undefined) return tagged(TYPE.number, encodeDouble(toNumber(value)), NO_REST);
  if (value.mapValue) {
    const fields = Object.entries(value.mapValue.fields ?? {}).map(
      ([name, inner]) => [encodeBytes(Buffer.from(name)), inner] as const,
    );
    fields.sort(([a], [b]) => Buffer.compare(a, b));
    return tagged(
      TYPE.map,
      ...fields.flatMap(([name, inner]) => [Buffer.of(3), name, encodeValue(inner)]),
      LIST_END,
    );
  }
  if (value.arrayValue)
    return tagged(TYPE.list, ...(value.arrayValue.values ?? []).map(encodeValue), LIST_END);
  if (value.referenceValue !== undefined) return tagged(TYPE.reference, encodePath(value.referenceValue));
  if (value.bytesValue !== undefined)
    return tagged(TYPE.bytes, encodeBytes(Buffer.from(value.bytesValue, 'base64')));
  if (value.geoPointValue) {
    const { latitude, longitude } = value.geoPointValue;
    return tagged(TYPE.point, encodeDouble(latitude), encodeDouble(longitude));
  }
  return Buffer.of(TYPE.null);
};

/** The bounds of all values that have the type of this encoded one. */
export const typeBounds = (key: Buffer) => ({
  from: after(Buffer.of((key[0] ?? 0) - 1)),
  to: before(Buffer.of((key[0] ?? 0) + 1)),
});

const tagged = (type: number, ...parts: Buffer[]) => Buffer.concat([Buffer.of(type), ...parts]);

/** A zero inside is written 0 255, so that the end, 0 1, sorts before everything that could follow. */
const encodeBytes = (bytes: Buffer) => {
  if (!bytes.includes(0)) return Buffer.concat([bytes, END]);
  const escaped: number[] = [];
  for (const byte of bytes) escaped.push(...(byte === 0 ? [0, 255] : [byte]));
  return Buffer.concat([Buffer.from(escaped), END]);
};

const encodeDouble = (number: number) => {
  const bytes = Buffer.alloc(8);
  if (Number.isNaN(number)) return bytes;
  bytes.writeDoubleBE(number === 0 ? 0 : number);
  if ((bytes[0] ?? 0) & 128) return turnOver(bytes);
  bytes[0] = (bytes[0] ?? 0) | 128;
  return bytes;
};

/** Integers beyond 53 bits differ from the nearest double by a rest, which sorts behind it. */
const NO_REST = Buffer.of(128, 0);
const encodeInteger = (text: string) => {
  const number = Number(text);
  if (Number.isSafeInteger(number)) return Buffer.concat([encodeDouble(number), NO_REST]);
  const rest = Buffer.alloc(2);
  rest.writeUInt16BE(32768 + Number(BigInt(text) - BigInt(number)));
  return Buffer.concat([encodeDouble(number), rest]);
};

const encodeTime = (text: string) => {
  const bytes = Buffer.alloc(10);
  const [seconds = '', fraction = ''] = text.slice(0, -1).split('.');
  bytes.writeUIntBE(Date.parse(`${seconds}Z`) / 1000 + 2 ** 40, 0, 6);
  bytes.writeUInt32BE(Number(fraction.padEnd(9, '0').slice(0, 9)), 6);
  return bytes;
};

const NUMBERED = /^__id(-?\d{1,19})__$/;

/** Sorts name by name. Names like __id7__ are bounds that server libraries use: they come before all others. */
export const encodePath = (path: string) =>
  Buffer.concat([
    ...path.split('/').map(name => {
      const number = NUMBERED.exec(name)?.[1];
      if (number === undefined) return Buffer.concat([Buffer.of(4), encodeBytes(Buffer.from(name))]);
      const bytes = Buffer.alloc(9, 3);
      bytes.writeBigUInt64BE(BigInt.asUintN(64, BigInt(number) + 2n ** 63n), 1);
      return bytes;
    }),
    LIST_END,
  ]);
