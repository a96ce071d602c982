import { type Data, serverTime } from './cloud';

/**
 * What every stored document carries. Devices ask for documents that are not `_deleted`, and later for those
 * saved since: one that is written without these never reaches them.
 */
export const newRecord = (data: Data): Data => ({
  ...data,
  _deleted: false,
  _createdAt: serverTime,
  _savedAt: serverTime,
});

export const changes = (data: Data): Data => ({ ...data, _savedAt: serverTime });

/** Instead of a removal, of which a device that is away would never hear. */
export const deletion = (data: Data = {}): Data => ({ ...data, _deleted: true, _savedAt: serverTime });

/** In characters of JSON. */
export const sizeOf = (data: object) => JSON.stringify(data).length;
