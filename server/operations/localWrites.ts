import { isPlainMap, valueFromPlain } from '../store/documents/plain';
import { type FieldPath, type Fields, type Value, withField } from '../store/documents/value';
import type { Transform, Write } from '../store/documents/write';
import { Computed, type Data } from './cloud';

/** Turns what an operation writes into what the store takes, with the rules of the real service. */

export const writeSet = (path: string, data: Data, merge: boolean): Write => {
  const { fields, transforms, leaves } = split(data, [], merge);
  return { kind: 'update', path, fields, transforms, ...(merge ? { mask: leaves } : {}) };
};

export const writeUpdate = (path: string, changes: Data): Write => {
  const write = {
    kind: 'update',
    path,
    fields: {} as Fields,
    mask: [] as FieldPath[],
    transforms: [] as Transform[],
    exists: true,
  } as const;
  let { fields } = write;
  for (const [key, value] of Object.entries(changes)) {
    const field = key.split('.');
    if (value instanceof Computed && value.kind !== 'erase') {
      write.transforms.push(toTransform(field, value));
      continue;
    }
    write.mask.push(field);
    if (value instanceof Computed) continue;
    const inner = isPlainMap(value) ? split(value, field, false) : undefined;
    fields = withField(fields, field, inner ? { mapValue: { fields: inner.fields } } : valueFromPlain(value));
    write.transforms.push(...(inner?.transforms ?? []));
  }
  return { ...write, fields };
};

/** Values, computed values, and the paths of the innermost fields: all that a merge changes. */
const split = (data: Data, above: FieldPath, mayErase: boolean) => {
  const entries: [string, Value][] = [];
  const transforms: Transform[] = [];
  const leaves: FieldPath[] = [];
  for (const [name, value] of Object.entries(data)) {
    const path = [...above, name];
    if (value instanceof Computed) {
      if (value.kind !== 'erase') transforms.push(toTransform(path, value));
      else if (mayErase) leaves.push(path);
      else
        throw new TypeError(
          `Only a merge or a field named by an update can be erased, not ${path.join('.')}`,
        );
    } else if (isPlainMap(value) && Object.keys(value).length) {
      const inner = split(value, path, mayErase);
      entries.push([name, { mapValue: { fields: inner.fields } }]);
      transforms.push(...inner.transforms);
      leaves.push(...inner.leaves);
    } else {
      entries.push([name, valueFromPlain(value)]);
      leaves.push(path);
    }
  }
  return { fields: Object.fromEntries(entries), transforms, leaves };
};

const toTransform = (path: FieldPath, { kind, value }: Computed): Transform => {
  const values = Array.isArray(value) ? value.map(valueFromPlain) : [];
  switch (kind) {
    case 'time':
      return { path, kind: 'time' };
    case 'increment':
      return { path, kind: 'increment', value: valueFromPlain(value) };
    case 'union':
      return { path, kind: 'append', values };
    case 'without':
      return { path, kind: 'remove', values };
    case 'erase':
      throw new TypeError('Nothing is computed for an erased field');
  }
};
