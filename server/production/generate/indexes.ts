import { isArrayCondition, isInequality, listConditions, NAME, toField } from '../../store/documents/filter';
import type { Query } from '../../store/documents/query';

type Way = { order: 'ASCENDING' | 'DESCENDING' } | { arrayConfig: 'CONTAINS' };

/** As in the file of indexes that the cloud's tools read. */
export interface Index {
  collectionGroup: string;
  queryScope: 'COLLECTION' | 'COLLECTION_GROUP';
  fields: ({ fieldPath: string } & Way)[];
}

/** A field that a group's query asks for alone. Who names one must name its usual indexes too. */
interface FieldOverride {
  collectionGroup: string;
  fieldPath: string;
  indexes: ({ queryScope: Index['queryScope'] } & Way)[];
}

export interface IndexFile {
  indexes: Index[];
  fieldOverrides: FieldOverride[];
}

/**
 * What the real service must have prepared to answer the query; by itself it knows each field of a collection alone, and
 * joins such fields where all are compared for equality.
 */
const findIndex = ({ collection, group, filter, order }: Query): Index | undefined => {
  if (collection === undefined) return undefined;
  const conditions = listConditions(filter);
  const named = (some: typeof conditions) => [...new Set(some.map(({ field }) => field.text))].sort();
  const lists = named(conditions.filter(isArrayCondition));
  const equal = named(conditions.filter(one => !isArrayCondition(one) && !isInequality(one)));
  const sorted = order.filter(({ field }) => field.text !== NAME && !equal.includes(field.text));
  const fields = [
    ...lists.map(fieldPath => ({ fieldPath, arrayConfig: 'CONTAINS' }) as const),
    ...equal.map(fieldPath => ({ fieldPath, order: 'ASCENDING' }) as const),
    ...sorted.map(({ field, descending }) => ({
      fieldPath: field.text,
      order: descending ? ('DESCENDING' as const) : ('ASCENDING' as const),
    })),
  ];
  const isKnown = !group && (fields.length < 2 || fields.length === equal.length);
  if (isKnown || !fields.length) return undefined;
  return { collectionGroup: collection, queryScope: group ? 'COLLECTION_GROUP' : 'COLLECTION', fields };
};

const SAVED_AT = toField(['_savedAt']);

/**
 * The data layer loads a whole collection first without what is deleted, and when that was cut short asks for its newest
 * document: rarely enough that no test may come by.
 */
const findNewest = (query: Query): Query | undefined => {
  const fields = listConditions(query.filter).map(({ field }) => field.text);
  return fields.join() === '_deleted' && query.order[0]?.field.text === NAME
    ? { ...query, order: [{ field: SAVED_AT, descending: true }] }
    : undefined;
};

export const findIndexes = (query: Query): Index[] =>
  [query, findNewest(query)].flatMap(asked => (asked && findIndex(asked)) ?? []);

const USUAL: FieldOverride['indexes'] = [
  { queryScope: 'COLLECTION', order: 'ASCENDING' },
  { queryScope: 'COLLECTION', order: 'DESCENDING' },
  { queryScope: 'COLLECTION', arrayConfig: 'CONTAINS' },
];

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

const sortBy = <T extends { collectionGroup: string }>(all: T[]) =>
  all.toSorted((one, other) => (JSON.stringify(one) < JSON.stringify(other) ? -1 : 1));

/** The file with the index, or the same file when it is there already. */
export const withIndex = (file: IndexFile, index: Index): IndexFile => {
  const { collectionGroup, queryScope, fields } = index;
  const [only, more] = fields;
  if (!only || more) {
    if (file.indexes.some(known => isSame(known, index))) return file;
    return { ...file, indexes: sortBy([...file.indexes, index]) };
  }
  const { fieldPath, ...way } = only;
  const isField = (known: FieldOverride) =>
    known.collectionGroup === collectionGroup && known.fieldPath === fieldPath;
  const { indexes } = file.fieldOverrides.find(isField) ?? { indexes: USUAL };
  const added = { queryScope, ...way };
  if (indexes.some(known => isSame(known, added))) return file;
  const others = file.fieldOverrides.filter(known => !isField(known));
  return {
    ...file,
    fieldOverrides: sortBy([...others, { collectionGroup, fieldPath, indexes: [...indexes, added] }]),
  };
};
