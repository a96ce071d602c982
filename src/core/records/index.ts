/**
 * What the records hold that the server stores. It has checked them, but any field may be missing. They are types and not
 * interfaces, so that a record may stand wherever any document may. Field names as constants: `src/core/fields`.
 */
export type * from './campaigns';
export type * from './characters';
export type * from './listings';
export type * from './stored';
export type * from './users';
