/** A record with its id. */
export type Keyed = { key: string };

/** What the data layer writes into every document. */
export type Stored = Keyed & {
  _archived?: boolean;
  _archivedAt?: Date;
  _createdAt?: Date;
  _deleted?: boolean;
  _deletedAt?: Date;
  /** Server time of the last change. */
  _savedAt?: Date;
  _updatedAt?: Date;
  _version?: number;
  createdAt?: Date;
  updatedAt?: Date;
};

/** Ids that are in a set, as a map to true. */
export type Flags = Record<string, boolean>;
