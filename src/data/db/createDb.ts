/** A database of the app: its documents, the realtime nodes beside them, and their copy on the device. */
import pick from 'lodash/pick';
import { createHooks, type DbHooks } from '../accessors/createHooks';
import { createLocalDb } from '../local/localDb';
import { closeLocalDbs, resetLocalDbs } from '../local/registry';
import type { LocalDb, LocalDbOptions } from '../local/types';
import { resendUnsentWrites } from '../refs/cloudWrites';
import { createCreators } from '../refs/creators';
import { getModel } from '../refs/model';
import { createRealtimeRef } from '../refs/realtimeRef';
import type { DbRefs } from '../refs/types';
import { UNSENT_WRITES } from '../refs/unsent';
import { UNSENT_NODES } from '../refs/unsentNodes';
import { getColPathAndDocId } from './paths';
import { DEFAULT_MODE, FieldValue, type Mode, ServerValue } from './vocabulary';

export { generateId } from './generateId';
export { closeLocalDbs as close, resetLocalDbs as reset };

/**
 * The name may be left out only because the bundle can supply it; `createDb` throws if neither
 * does.
 */
interface DbOptions extends Omit<LocalDbOptions, 'name'> {
  name?: string;
  /** Stands in where name or mappings are not given. */
  bundle?: Partial<Pick<LocalDbOptions, 'name' | 'mappings'>>;
  dbMode?: Mode;
}

/**
 * Both the type and the object are made from this list: `DocumentDb` picks its local members by it
 * and `createDb` copies the same names at run time. A name added here appears in both, and
 * `satisfies` rejects one that `LocalDb` lacks.
 */
const LOCAL_MEMBERS = [
  'onChange',
  'sync',
  'close',
  'reset',
  'cacheListener',
  'cacheCountListener',
  'path',
  'getCollectionFields',
  'getAllDbTables',
  'getVersion',
] as const satisfies (keyof LocalDb)[];

export interface DocumentDb extends DbRefs, DbHooks, Pick<LocalDb, (typeof LOCAL_MEMBERS)[number]> {
  db: LocalDb;
  name: string;
  FieldValue: typeof FieldValue;
  ServerValue: typeof ServerValue;
  forceLocalSchema: boolean;
  bundle: DbOptions['bundle'];
  getModel(path: string): ReturnType<typeof getModel>;
}

export const createDb = ({ bundle, dbMode = DEFAULT_MODE, ...options }: DbOptions): DocumentDb => {
  // `??` gives way only to null and undefined. An empty `options.name` therefore hides the
  // bundle's name and ends in the error below.
  const name = options.name ?? bundle?.name;
  if (!name) throw new Error('A database needs a name');
  // The spread comes first so that the resolved name and mappings win over the raw options. In
  // `rescue` the two entries for unsent work come last, so a caller's own entry under the same key
  // cannot replace them.
  const localDb = createLocalDb({
    ...options,
    name,
    mappings: options.mappings ?? bundle?.mappings,
    rescue: { ...options.rescue, [UNSENT_WRITES]: () => true, [UNSENT_NODES]: () => true },
  });
  // Needs the local database from above, and runs before the first reference of this database is
  // made.
  resendUnsentWrites(localDb, dbMode);

  const { doc, collection, query, batch } = createCreators(localDb, dbMode);
  const refs = {
    localDb,
    // Splits at the last slash: "a/1/b/2" gives the collection "a/1/b" and the id "2". A path
    // without a slash becomes the id, with an empty collection path.
    doc: (path: string) => {
      const { colPath, id } = getColPathAndDocId(path);
      return doc(colPath, id);
    },
    collection,
    query,
    // The flag stands behind the spread, so `parts` cannot switch it off.
    collectionGroup: (id, parts, onPrepareData) =>
      query(id, { ...parts, isCollectionGroup: true }, onPrepareData),
    batch,
    ref: (path: string, realtimeOptions) => createRealtimeRef(localDb, dbMode, path, realtimeOptions),
  } as DbRefs; // the form of the records is the word of whoever makes a reference
  // Later spreads win where names meet: a hook replaces a reference creator, and a local member
  // replaces either.
  return {
    ...refs,
    ...createHooks(refs),
    ...pick(localDb, LOCAL_MEMBERS),
    db: localDb,
    name,
    FieldValue,
    ServerValue,
    forceLocalSchema: options.forceLocalSchema ?? false,
    bundle,
    getModel: path => getModel(refs, path),
  };
};
