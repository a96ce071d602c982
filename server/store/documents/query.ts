import {
  type Condition,
  type Field,
  type Filter,
  isInequality,
  listConditions,
  NAME,
  passes,
} from './filter';
import { after, before, encodeValue, seal, turnOver } from './order';
import { type Fields, getField, type Value } from './value';

export interface StoredDocument {
  /** "campaigns/c1/messages/m1" */
  path: string;
  fields: Fields;
  /** Milliseconds, the times of commits. */
  created: number;
  updated: number;
}

/** The path without its last name; empty for a collection at the root. */
export const parentOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')));
export const lastName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

export interface Order {
  field: Field;
  descending: boolean;
}

export interface Cursor {
  /** In the order of `Query.order`; there may be fewer. */
  values: Value[];
  before: boolean;
}

export interface Query {
  /** Path of the document that the collections lie below; empty for the root. */
  parent: string;
  /** Without a name every collection counts. */
  collection?: string;
  /** Collections at any depth, not only directly below the parent. */
  group: boolean;
  filter?: Filter;
  /** Complete: it ends with the name, so no two documents are equal. */
  order: Order[];
  start?: Cursor;
  end?: Cursor;
  offset: number;
  limit?: number;
}

/** What the client leaves unsaid: inequalities order by their fields, and the name settles the rest. */
export const completeOrder = (order: Order[], filter: Filter | undefined): Order[] => {
  const complete = [...order];
  const add = (field: Field) => {
    if (complete.some(one => one.field.text === field.text)) return;
    complete.push({ field, descending: complete.at(-1)?.descending ?? false });
  };
  const inequalities = listConditions(filter).filter((condition: Condition) => isInequality(condition));
  inequalities.sort((a, b) => (a.field.text < b.field.text ? -1 : 1));
  for (const { field } of inequalities) if (field.text !== NAME) add(field);
  add({ text: NAME, path: [NAME] });
  return complete;
};

export const valueOf = (document: StoredDocument, field: Field): Value | undefined =>
  field.text === NAME ? { referenceValue: document.path } : getField(document.fields, field.path);

export const isInScope = (query: Query, path: string) => {
  const collection = parentOf(path);
  if (query.collection !== undefined && lastName(collection) !== query.collection) return false;
  if (!query.group)
    return collection === (query.parent ? `${query.parent}/${query.collection}` : query.collection);
  return !query.parent || path.startsWith(`${query.parent}/`);
};

const encodePart = (value: Value, descending: boolean) =>
  descending ? turnOver(encodeValue(value)) : encodeValue(value);

/** Sorts documents as the query does; undefined when one of the fields is missing, which keeps it out of the result. */
export const orderKey = (order: Order[], document: StoredDocument): Buffer | undefined => {
  const parts: Buffer[] = [];
  for (const { field, descending } of order) {
    const value = valueOf(document, field);
    if (!value) return undefined;
    parts.push(encodePart(value, descending));
  }
  return seal(Buffer.concat(parts));
};

export const sortBy = (order: Order[], documents: StoredDocument[]) => {
  const none = Buffer.of();
  const keys = new Map(documents.map(document => [document, orderKey(order, document) ?? none]));
  documents.sort((a, b) => Buffer.compare(keys.get(a) ?? none, keys.get(b) ?? none));
};

/** The bounds that the cursors set among order keys. */
export const cursorBounds = (order: Order[], { start, end }: Pick<Query, 'start' | 'end'>) => {
  const bound = (cursor: Cursor) => {
    const key = Buffer.concat(
      cursor.values.map((value, i) => encodePart(value, order[i]?.descending ?? false)),
    );
    return cursor.before ? before(key) : after(key);
  };
  return { from: start ? bound(start) : Buffer.of(0), to: end ? bound(end) : Buffer.of(255) };
};

/** Whether the document belongs to the result, limit and offset aside. */
export const matches = (query: Query, document: StoredDocument): boolean => {
  if (!isInScope(query, document.path)) return false;
  if (query.filter && !passes(query.filter, field => valueOf(document, field))) return false;
  if (!query.start && !query.end) return query.order.every(({ field }) => valueOf(document, field));
  const key = orderKey(query.order, document);
  const { from, to } = cursorBounds(query.order, query);
  return !!key && Buffer.compare(from, key) < 0 && Buffer.compare(key, to) < 0;
};
