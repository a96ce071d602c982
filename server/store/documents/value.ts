/** A stored value as the protocol writes it: exactly one member is there. */
export interface Value {
  nullValue?: 'NULL_VALUE';
  booleanValue?: boolean;
  /** A text, since 64 bits do not fit a number. */
  integerValue?: string;
  /** A text for NaN, the infinities and -0. */
  doubleValue?: number | string;
  timestampValue?: string;
  stringValue?: string;
  bytesValue?: string;
  referenceValue?: string;
  geoPointValue?: { latitude: number; longitude: number };
  arrayValue?: { values?: Value[] };
  mapValue?: { fields?: Fields };
}

export type Fields = { [name: string]: Value };

export const NULL: Value = { nullValue: 'NULL_VALUE' };

export const isNumber = (value: Value | undefined): value is Value =>
  value?.integerValue !== undefined || value?.doubleValue !== undefined;

export const toNumber = (value: Value) => Number(value.integerValue ?? value.doubleValue);

/** JSON has no NaN, infinities or -0. */
export const toDouble = (number: number): Value => ({
  doubleValue: Object.is(number, -0) ? '-0' : Number.isFinite(number) ? number : String(number),
});

/** The names on the way to a field, from the outermost map to the innermost. */
export type FieldPath = readonly string[];

const IDENTIFIER = /^[A-Za-z_][A-Za-z_0-9]*$/;

/** Reads a.b.`c.d`; undefined when the text is none. */
export const parseFieldPath = (text: string): FieldPath | undefined => {
  const names: string[] = [];
  const next = /(?:`((?:[^`\\]|\\.)+)`|([^`.\\]+))(\.|$)/suy;
  while (next.lastIndex < text.length) {
    const found = next.exec(text);
    if (!found) return undefined;
    names.push(found[2] ?? (found[1] ?? '').replace(/\\(.)/gsu, '$1'));
    if (!found[3]) return names;
  }
  return undefined;
};

export const formatFieldPath = (path: FieldPath) =>
  path.map(name => (IDENTIFIER.test(name) ? name : `\`${name.replace(/[\\`]/g, '\\$&')}\``)).join('.');

export const getField = (fields: Fields, path: FieldPath): Value | undefined => {
  let value: Value | undefined = { mapValue: { fields } };
  for (const name of path) {
    const inner: Fields | undefined = value?.mapValue?.fields;
    value = inner && Object.hasOwn(inner, name) ? inner[name] : undefined;
  }
  return value;
};

/** A copy in which the field holds the value; undefined removes it. Maps on the way are made as needed. */
export const withField = (fields: Fields, path: FieldPath, value: Value | undefined): Fields => {
  const [name = '', ...rest] = path;
  if (rest.length === 0) {
    const { [name]: _old, ...others } = fields;
    return value === undefined ? others : { ...fields, [name]: value };
  }
  const inner = Object.hasOwn(fields, name) ? fields[name]?.mapValue : undefined;
  if (!inner && value === undefined) return fields;
  return { ...fields, [name]: { mapValue: { fields: withField(inner?.fields ?? {}, rest, value) } } };
};

/** Bytes as the real service counts them; never more than the same fields take as JSON. */
export const sizeOf = (fields: Fields): number => {
  let size = 0;
  for (const [name, value] of Object.entries(fields)) size += Buffer.byteLength(name) + 1 + valueSize(value);
  return size;
};

const valueSize = (value: Value): number => {
  if (value.stringValue !== undefined) return Buffer.byteLength(value.stringValue) + 1;
  if (value.referenceValue !== undefined) return Buffer.byteLength(value.referenceValue) + 1;
  if (value.bytesValue !== undefined) return Buffer.byteLength(value.bytesValue, 'base64');
  if (value.mapValue) return sizeOf(value.mapValue.fields ?? {});
  if (value.arrayValue)
    return (value.arrayValue.values ?? []).reduce((sum, inner) => sum + valueSize(inner), 0);
  if (value.geoPointValue) return 16;
  return value.nullValue || value.booleanValue !== undefined ? 1 : 8;
};
