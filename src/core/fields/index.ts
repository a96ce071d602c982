/**
 * The stored names of every record's fields. A key that begins with PROTECTED_ names a field inside the record's map
 * "protected", which only the server writes. Equal names in two tables are different fields.
 */
export * from './campaigns';
export * from './characters';
export * from './listings';
export * from './messages';
export * from './moderation';
export * from './users';
