/*
 * Translates the writes of a commit into the store's `Write` records. Each one is an update, a
 * delete or a mere check of a document, and may carry a condition on the document's present state.
 * Only updates have fields, a mask and transforms. One bad write makes the whole list throw, so no
 * part of it is returned.
 */
import { invalid } from '../../store/documents/fault';
import { type FieldPath, isNumber } from '../../store/documents/value';
import type { Transform, Write } from '../../store/documents/write';
import {
  readDocumentPath,
  readFieldPath,
  readFields,
  readList,
  readObject,
  readTime,
  readValue,
} from './readValue';

export const readWrites = (sent: unknown): Write[] => readList(sent, 'writes').map(readWrite);

const readWrite = (sent: unknown): Write => {
  const write = readObject(sent, 'A write');
  // Without a condition the empty object leaves both `exists` and `updated` undefined. `exists:
  // false` is a condition of its own and must stay distinct from that.
  const condition = write.currentDocument ? readObject(write.currentDocument, 'currentDocument') : {};
  const rest = {
    exists: typeof condition.exists === 'boolean' ? condition.exists : undefined,
    updated: condition.updateTime ? Date.parse(readTime(condition.updateTime)) : undefined,
  };
  // What is neither an update nor a delete is read as 'verify'. If that is absent too,
  // `readDocumentPath` throws, as undefined is no text.
  if (!write.update) {
    const kind = write.delete ? 'delete' : 'verify';
    return { kind, path: readDocumentPath(write[kind]), fields: {}, transforms: [], ...rest };
  }
  const { name, fields } = readObject(write.update, 'update');
  // An absent mask stays undefined, while a mask without paths becomes an empty list, so the store
  // can tell the two apart.
  const mask = write.updateMask ? readObject(write.updateMask, 'updateMask') : undefined;
  return {
    kind: 'update',
    path: readDocumentPath(name),
    fields: readFields(fields),
    mask: mask ? readList(mask.fieldPaths, 'fieldPaths').map(readStoredField) : undefined,
    transforms: readList(write.updateTransforms, 'updateTransforms').map(readTransform),
    ...rest,
  };
};

const readStoredField = (sent: unknown): FieldPath => {
  const path = readFieldPath(sent);
  if (path[0] === '__name__') throw invalid('__name__ cannot be written.');
  return path;
};

const readTransform = (sent: unknown): Transform => {
  const transform = readObject(sent, 'A transform');
  const path = readStoredField(transform.fieldPath);
  if (transform.setToServerValue === 'REQUEST_TIME') return { path, kind: 'time' };
  // The first kind found wins. An increment by zero is not skipped, because it arrives as an
  // object such as { integerValue: '0' }.
  for (const kind of ['increment', 'maximum', 'minimum'] as const) {
    if (!transform[kind]) continue;
    const value = readValue(transform[kind]);
    if (!isNumber(value)) throw invalid(`'${kind}' needs a number.`);
    return { path, kind, value };
  }
  const { appendMissingElements: append, removeAllFromArray: remove } = transform;
  if (!append && !remove) throw invalid('Unknown transform.');
  // The elements come in the same shape as the content of a list value. Wrapped as one, they get
  // the same checks, including the ban on lists within lists.
  const list = readValue({ arrayValue: append ?? remove });
  return { path, kind: append ? 'append' : 'remove', values: list.arrayValue?.values ?? [] };
};
