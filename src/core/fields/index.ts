/**
 * The stored names of fields, for code that needs them as values; what a record holds is said by its type in `records`. A key
 * that begins with PROTECTED_ names a field inside the record's map "protected", which only the server writes. Equal names
 * in two tables are different fields.
 */
export * from './campaigns';
export * from './characters';
export * from './listings';
export * from './messages';
export * from './moderation';
export * from './users';
