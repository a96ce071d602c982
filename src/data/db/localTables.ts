/** Names of the local database file. Files on devices hold them: a changed name loses their data. */

export const FIELD_TYPE = {
  STRING: 'string',
  NUMBER: 'number',
  BOOLEAN: 'boolean',
  DATE: 'date',
  JSON: 'json',
} as const;
export type FieldType = (typeof FIELD_TYPE)[keyof typeof FIELD_TYPE];

/** Joins path parameters and document id into a row id. */
export const ID_SEP = '_';

/** Data tables are data00, data01 and so on. */
export const TABLE_PREFIX = 'data';
export const DEFAULT_TABLES_COUNT = 25;

export const TABLE_DOC_ID = 'doc';
/** Everything of the document that has no column of its own. */
export const TABLE_DOC_JSON = 'json';
export const TABLE_DOC_CREATED_AT = 'created_at';
export const TABLE_DOC_UPDATED_AT = 'updated_at';
export const TABLE_DOC_ACCESSED_AT = 'accessed_at';
export const TABLE_DOC_LAST_SYNC_AT = 'last_sync_at';
export const TABLE_DOC_ARCHIVED = 'archived';
export const TABLE_DOC_SYNC_STATUS = '_status';

/** Path parameters are param_0 to param_4. */
export const COL_PARAM_PREFIX = 'param_';
export const PARAM_COLUMNS_COUNT = 5;

export const MANAGER_TABLES = '_tables';
export const MANAGER_COLLECTIONS = '_collections';
export const MANAGER_QUERIES = '_queries';

/** Key-value storage: the map of local databases; with "_" and a name behind it, one database's descriptor. */
export const DB_STORAGE_KEY = 'TESSARO_DATABASE';

export interface MappedField {
  name: string;
  column: string;
  type: FieldType;
}

/** Fields that have a column in every data table. */
export const DEFAULT_MAPPED_FIELDS: readonly MappedField[] = [
  { name: 'key', column: TABLE_DOC_ID, type: FIELD_TYPE.STRING },
  { name: '_createdAt', column: TABLE_DOC_CREATED_AT, type: FIELD_TYPE.DATE },
  { name: '_updatedAt', column: TABLE_DOC_UPDATED_AT, type: FIELD_TYPE.DATE },
  { name: '_archived', column: TABLE_DOC_ARCHIVED, type: FIELD_TYPE.BOOLEAN },
];

export const DEFAULT_MAPPED_FIELDS_MAP: Readonly<Record<string, MappedField>> = Object.fromEntries(
  DEFAULT_MAPPED_FIELDS.map(field => [field.name, field]),
);
