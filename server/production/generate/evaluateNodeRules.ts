/**
 * Decides by a rule file for nodes, as the cloud does, as far as the files that we generate go: their conditions are
 * JavaScript but for some methods of texts. The cloud's tools for this part need the internet.
 */

interface Rules {
  /**
   * Keys that begin with a dot hold rules, those with `$` match any child, and the others name a
   * child.
   */
  [key: string]: Rules | string | boolean;
}

type Node = Record<string, unknown>;

const isNode = (value: unknown): value is Node => typeof value === 'object' && value !== null;

const partsOf = (path: string) => path.split('/').filter(Boolean);

/**
 * A missing step gives null rather than undefined, as the cloud reports an absent node. An empty
 * path gives the root.
 */
const valueAt = (root: unknown, path: string) =>
  partsOf(path).reduce<unknown>((value, key) => (isNode(value) ? value[key] : undefined), root) ?? null;

/** Null removes, and a node without children does not exist. */
const withValue = (root: unknown, [key, ...deeper]: string[], value: unknown): unknown => {
  // The path is used up, so the value replaces whatever was here. On the way back each level is
  // copied and dropped if empty: removing `a/b` from `{ a: { b: 1 } }` empties `a` and then the
  // root, which leaves null.
  if (key === undefined) return value;
  const { [key]: old, ...others } = isNode(root) ? root : {};
  const inner = withValue(old, deeper, value);
  const changed = inner === null || inner === undefined ? others : { ...others, [key]: inner };
  return Object.keys(changed).length ? changed : null;
};

/**
 * `child` of something absent gives a snapshot of null, so conditions can go on asking without an
 * error.
 */
const snapshotOf = (value: unknown) => ({
  val: () => value,
  exists: () => value !== null && value !== undefined,
  child: (path: string) => snapshotOf(valueAt(value, path)),
  hasChildren: () => isNode(value) && Object.keys(value).length > 0,
  isNumber: () => typeof value === 'number',
  isString: () => typeof value === 'string',
  isBoolean: () => typeof value === 'boolean',
});

/**
 * The cloud's `replace` changes every occurrence, while JavaScript's would change only the first
 * for a text.
 */
const toScript = (condition: string) =>
  condition
    .replaceAll('.contains(', '.includes(')
    .replaceAll('.beginsWith(', '.startsWith(')
    .replaceAll('.replace(', '.replaceAll(');

interface Request {
  auth: { uid: string; provider: string } | null;
  root: unknown;
  /**
   * The whole tree as it would be after the write; absent when reading, so `newData` is then a
   * snapshot of null.
   */
  next?: unknown;
}

export const createNodeJudge = (file: string) => {
  const { rules } = JSON.parse(file) as { rules: Rules };

  const holds = (
    rule: Rules[string] | undefined,
    { auth, root, next }: Request,
    ids: Record<string, string>,
    path: string,
  ) => {
    // A missing rule grants nothing; a constant counts only if it is `true`.
    if (typeof rule !== 'string') return rule === true;
    // These names become the parameters of the function built below, so a condition can use `$uid`
    // or `auth` directly.
    const facts = {
      ...ids,
      auth,
      root: snapshotOf(root),
      data: snapshotOf(valueAt(root, path)),
      newData: snapshotOf(valueAt(next, path)),
    };
    // oxlint-disable-next-line typescript/no-implied-eval -- our own conditions, in a test
    const decide = new Function(...Object.keys(facts), `return ${toScript(rule)}`) as (
      ...facts: unknown[]
    ) => unknown;
    try {
      // Only a real `true` grants. A condition that throws, such as `auth.uid` when nobody is
      // signed in, counts as refused.
      return decide(...Object.values(facts)) === true;
    } catch {
      return false;
    }
  };

  const descend = (place: Rules | undefined, key: string, ids: Record<string, string>) => {
    const name = place && Object.keys(place).find(name => name.startsWith('$'));
    // A child named outright wins over the variable. Beside `$uid`, a key `admin` with its own
    // entry goes there and binds nothing, while `anna` goes to `$uid` and binds it to "anna".
    // Names bound further up stay known.
    const inner = place && Object.hasOwn(place, key) ? place[key] : name && place[name];
    const isVariable = !!name && !(place && Object.hasOwn(place, key));
    return {
      place: typeof inner === 'object' ? inner : undefined,
      ids: isVariable ? { ...ids, [name]: key } : ids,
    };
  };

  /** A node's own rule or one above it is enough. */
  const isGranted = (verb: '.read' | '.write', path: string, request: Request) => {
    const parts = partsOf(path);
    let at: ReturnType<typeof descend> = { place: rules, ids: {} };
    // For `a/b` this asks at the root, at `a` and at `a/b`, and stops at the first grant. The walk
    // ends refused when the path or the rules run out.
    for (let depth = 0; at.place; depth++) {
      if (holds(at.place[verb], request, at.ids, parts.slice(0, depth).join('/'))) return true;
      const key = parts[depth];
      if (key === undefined) return false;
      at = descend(at.place, key, at.ids);
    }
    return false;
  };

  /** Each new value on the way to the node, and below it, must pass. */
  const isValid = (path: string, request: Request) => {
    const check = (at: ReturnType<typeof descend>, here: string[], ahead: string[]): boolean => {
      const value = valueAt(request.next, here.join('/'));
      // What is removed needs no validation, and where the rules name nothing more there is
      // nothing to check.
      if (value === null || !at.place) return true;
      const rule = at.place['.validate'];
      if (rule !== undefined && !holds(rule, request, at.ids, here.join('/'))) return false;
      const [next, ...rest] = ahead;
      // Along the path only the next key is followed, so siblings aren't checked again; once the
      // path is used up, all children of the new value are.
      const keys = next === undefined ? (isNode(value) ? Object.keys(value) : []) : [next];
      return keys.every(key => check(descend(at.place, key, at.ids), [...here, key], rest));
    };
    return check({ place: rules, ids: {} }, [], partsOf(path));
  };

  const identify = (uid: string | undefined) => (uid ? { uid, provider: 'password' } : null);

  return {
    mayRead: (uid: string | undefined, path: string, root: unknown) =>
      isGranted('.read', path, { auth: identify(uid), root }),
    mayWrite: (uid: string | undefined, path: string, value: unknown, root: unknown) => {
      // The new tree is built from the whole root, so conditions can also look at nodes beside the
      // written one.
      const request = { auth: identify(uid), root, next: withValue(root, partsOf(path), value) };
      return isGranted('.write', path, request) && isValid(path, request);
    },
  };
};

/**
 * Entries are applied in order: a parent listed after its child replaces it, while a child listed
 * later is added.
 */
export const createNodes = (nodes: Record<string, unknown>) =>
  Object.entries(nodes).reduce<unknown>((root, [path, value]) => withValue(root, partsOf(path), value), null);
