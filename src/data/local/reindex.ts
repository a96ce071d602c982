import { COL_PARAM_PREFIX } from '../db/localTables';
import { getDocIdParamsPrefix } from '../db/paths';
import { META_FIELDS } from '../db/vocabulary';
import type { Connection } from './driver/types';
import type { CollectionField } from './fieldMappings';
import { processData } from './processData';
import { putRows, readChunks } from './rows';
import { describeTable, getDocData, type Row, setDocData, type Table } from './table';

/** The parent ids of a row, first to last. */
const getDocParams = ({ columns }: Table, row: Row) =>
  columns.flatMap((column, at) =>
    column.startsWith(COL_PARAM_PREFIX) && row[at] !== null ? [String(row[at])] : [],
  );

/** A row as another mapping of its fields has it; its status stays. */
export const moveRow = (from: Table, to: Table, path: string, row: Row) => {
  const doc = getDocData({ table: from }, row);
  const params = getDocParams(from, row);
  const place = { path, table: to, params, prefix: getDocIdParamsPrefix(params) };
  return setDocData(place, doc.key, processData({}, doc), doc[META_FIELDS.SYNC_STATUS]);
};

/**
 * After a collection's mapping has grown: moves the new fields from the text of each row into their columns. It may be
 * cut off and begun again, so it takes the rows in portions.
 */
export const reindexTable = async (
  connection: Connection,
  genericPath: string,
  name: string,
  fields: CollectionField[] | undefined,
) => {
  const table = describeTable(name, fields);
  for await (const rows of readChunks(connection, table, 'asc', 1000)) {
    const moved = rows.map(row => moveRow(table, table, genericPath, row));
    await connection.write([putRows(name, table.columns, moved)]);
  }
};
