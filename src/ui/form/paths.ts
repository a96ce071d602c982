/** "a.b[0].c" or the list of its keys. */
export type FieldPath = string | readonly (string | number)[];
type Key = string | number;

const splitPath = (path: string): Key[] =>
  [...path.matchAll(/\[(\d+)\]|([^.[\]]+)/g)].map(([, index, key]) => (index ? Number(index) : (key ?? '')));

const step = (node: unknown, key: Key): unknown =>
  typeof node === 'object' && node !== null && Object.hasOwn(node, key)
    ? (node as Record<Key, unknown>)[key]
    : undefined;

/** A key equal to the whole path goes first: errors of nested fields are kept under their dotted names. */
const getKeys = (record: unknown, path: FieldPath): readonly Key[] => {
  if (typeof path !== 'string') return path;
  return typeof record === 'object' && record !== null && Object.hasOwn(record, path)
    ? [path]
    : splitPath(path);
};

export const readPath = (record: unknown, path: FieldPath): unknown =>
  getKeys(record, path).reduce(step, record);

const writeKeys = (node: unknown, [key, ...rest]: readonly Key[], value: unknown): unknown => {
  if (key === undefined) return value;
  const written = writeKeys(step(node, key), rest, value);
  if (Array.isArray(node) || (node == null && typeof key === 'number')) {
    const list = [...(node ?? [])];
    list[Number(key)] = written;
    return list;
  }
  return { ...(typeof node === 'object' ? node : undefined), [key]: written };
};

/** A copy with the value at the path; whatever lies beside the path is shared with the original. */
export const writePath = <T extends object>(record: T, path: FieldPath, value: unknown): T =>
  writeKeys(record, getKeys(record, path), value) as T;
