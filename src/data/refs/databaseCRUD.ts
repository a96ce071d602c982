/** Straight to the realtime database, for nodes that need no copy on the device. Values go as they are. */
import {
  child,
  type DatabaseReference,
  type DataSnapshot,
  get,
  onValue,
  ref,
  remove,
  runTransaction,
  set,
  update,
} from 'firebase/database';
import { databaseIncement, databaseTIMESTAMP, getDatabase } from '../../core/cloud/data';
import { REF_KINDS } from '../db/queryObj';
import type { OnError } from '../local/types';

type Node = string | DatabaseReference;

/**
 * A path is looked up in the database that getDatabase gives at the time of the call; a ready
 * reference stays with the database it came from.
 */
const toRef = (node: Node) => (typeof node === 'string' ? ref(getDatabase(), node) : node);
/**
 * A node without a value gives undefined, where the library's own val() would give null.
 */
const toValue = (snapshot: DataSnapshot): unknown => (snapshot.exists() ? snapshot.val() : undefined);

/**
 * Climbs to the root and joins the keys on the way back: for b below a, the call for a gives "a"
 * and the result is "a/b". The root ends the climb with an empty text, which is left out of the
 * join so that no slash comes first.
 */
const getPath = (node: DatabaseReference): string => {
  if (!node.parent || !node.key) return '';
  const above = getPath(node.parent);
  return above ? `${above}/${node.key}` : node.key;
};

const operations = {
  get: async (node: Node) => toValue(await get(toRef(node))),
  set: (node: Node, value: unknown) => set(toRef(node), value),
  update: (node: Node, values: object) => update(toRef(node), values),
  remove: (node: Node) => remove(toRef(node)),
  /** The function returned ends this listen alone. */
  onSnapshot: (node: Node, onNext: (value: unknown) => void, onError?: OnError) =>
    onValue(toRef(node), snapshot => onNext(toValue(snapshot)), onError),
  // The library may call the function several times, first with null even where the node has a
  // value, so it must have no side effects. It gets the raw null, not undefined; returning
  // undefined gives the change up, and the result is then the value as it stands.
  transaction: async (node: Node, change: (value: unknown) => unknown) =>
    toValue((await runTransaction(toRef(node), change)).snapshot),
};

const createDbRef = (node: DatabaseReference) => ({
  type: REF_KINDS.DB_REF,
  key: node.key ?? undefined,
  ref: node,
  /** Without a slash in front; empty for the root. */
  path: getPath(node),
  child: (name: string) => createDbRef(child(node, name)),
  get: () => operations.get(node),
  set: (value: unknown) => operations.set(node, value),
  update: (values: object) => operations.update(node, values),
  remove: () => operations.remove(node),
  onSnapshot: (onNext: (value: unknown) => void, onError?: OnError) =>
    operations.onSnapshot(node, onNext, onError),
  transaction: (change: (value: unknown) => unknown) => operations.transaction(node, change),
});

export interface DbRef extends Omit<ReturnType<typeof createDbRef>, 'child'> {
  child(name: string): DbRef;
}

export const databaseCRUD = {
  ...operations,
  // An id leads one step below the path: "a" with "7" gives a/7. An empty id counts as none.
  ref: (path: Node = '/', id?: string): DbRef => createDbRef(id ? child(toRef(path), id) : toRef(path)),
  /** One write to any number of paths. */
  dbUpdate: (values: object) => update(toRef('/'), values),
  databaseTIMESTAMP,
  databaseIncrement: databaseIncement,
};
