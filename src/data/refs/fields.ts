/** The fields of a record, so that a misspelt one does not compile. A record of unknown form may have any. */
import type { META_FIELDS, Sentinel } from '../db/vocabulary';

type Names<T> = T extends object ? (T extends Date | readonly unknown[] ? never : keyof T & string) : never;
type Below<T, Name> = T extends object ? (Name extends keyof T ? Field<NonNullable<T[Name]>> : never) : never;

/** A dotted name leads into nested records. */
export type Field<T> = { [Name in Names<T>]: Name | `${Name}.${Below<T, Name>}` }[Names<T>];

/** What a query may ask for: the meta fields are on every document, whatever its record names. */
export type QueryField<T> = Field<T> | (typeof META_FIELDS)[keyof typeof META_FIELDS];

/** What a write may change. */
export type Patch<T> = { [Name in keyof T]?: T[Name] | Sentinel | null } & {
  [Path in Exclude<Field<T>, keyof T>]?: unknown;
};
