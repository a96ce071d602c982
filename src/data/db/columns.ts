/** How fields of a document become typed columns of a row. */
import dayjs from 'dayjs';
import get from 'lodash/get';
import unset from 'lodash/unset';
import type { DocData } from './doc';
import {
  COL_PARAM_PREFIX,
  DEFAULT_MAPPED_FIELDS_MAP,
  FIELD_TYPE,
  type FieldType,
  type MappedField,
  PARAM_COLUMNS_COUNT,
  TABLE_DOC_ARCHIVED,
  TABLE_DOC_CREATED_AT,
  TABLE_DOC_ID,
  TABLE_DOC_JSON,
  TABLE_DOC_UPDATED_AT,
} from './localTables';

export interface Column {
  name: string;
  type: 'string' | 'number' | 'boolean';
  isIndexed?: boolean;
  isOptional?: boolean;
}

export const getBaseColumns = (): Column[] => [
  { name: TABLE_DOC_ID, type: 'string', isIndexed: true },
  { name: TABLE_DOC_JSON, type: 'string' },
  { name: TABLE_DOC_CREATED_AT, type: 'number', isIndexed: true },
  { name: TABLE_DOC_UPDATED_AT, type: 'number', isIndexed: true },
  { name: TABLE_DOC_ARCHIVED, type: 'boolean', isIndexed: true },
  ...Array.from({ length: PARAM_COLUMNS_COUNT }, (_, index) => ({
    name: COL_PARAM_PREFIX + index,
    type: 'string' as const,
    isIndexed: true,
    isOptional: true,
  })),
];

const finite = (value: number) => (Number.isFinite(value) ? value : null);

const formats: Record<FieldType, (value: unknown) => unknown> = {
  [FIELD_TYPE.STRING]: String,
  [FIELD_TYPE.NUMBER]: value => finite(Number(value)),
  [FIELD_TYPE.DATE]: value =>
    finite(value instanceof Date ? value.getTime() : dayjs(value as string | number).valueOf()),
  [FIELD_TYPE.BOOLEAN]: Boolean,
  [FIELD_TYPE.JSON]: value => JSON.stringify(value),
};

export const formatValue = (value: unknown, type?: FieldType) => {
  if (value === null || value === undefined) return value;
  const format = type && formats[type];
  return format ? format(value) : value;
};

/** `get` of a field name that may lead into nested records, without its cost for the common plain one. */
export const getField = (data: DocData, name: string): unknown =>
  name.includes('.') ? get(data, name) : data[name];

/**
 * Moves mapped fields out of `data` into the columns of `row`. A field that is missing empties its column; those of the
 * four fields that every document has keep what they hold.
 */
export const setDocFields = (
  row: Record<string, unknown>,
  data: DocData,
  fields?: readonly MappedField[],
) => {
  for (const { name, column, type } of fields ?? []) {
    const value = getField(data, name);
    if (value !== undefined) {
      row[column] = formatValue(value, type);
      if (name.includes('.')) unset(data, name);
      else delete data[name];
    } else if (!DEFAULT_MAPPED_FIELDS_MAP[name]) {
      row[column] = null;
    }
  }
};
